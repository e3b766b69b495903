package stories

import android.view.View
import android.view.ViewGroup
import androidx.core.view.AccessibilityDelegateCompat
import androidx.core.view.accessibility.AccessibilityNodeInfoCompat
import app.tuvi.reading.AsSeen

fun reading() {
  story("a chat that stands on its head is read from its oldest message on") {
    val question = View(top = 0)
    val (name, answer) = listOf(View(top = 0), View(top = 20))
    val newest = View(top = 0)
    val rows = ViewGroup(0, ViewGroup(0, newest), ViewGroup(50, name, answer), ViewGroup(90, question))
    val info = AccessibilityNodeInfoCompat()
    AsSeen(AccessibilityDelegateCompat()).onInitializeAccessibilityNodeInfo(ViewGroup(0, rows), info)
    expect("order", info.children, listOf(question, name, answer, newest))
  }
}
