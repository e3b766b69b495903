package app.tuvi.reading

import android.view.View
import android.view.ViewGroup
import android.view.accessibility.AccessibilityEvent
import androidx.core.view.AccessibilityDelegateCompat
import androidx.core.view.accessibility.AccessibilityNodeInfoCompat

/**
 * Android orders what it reads by the places before anything is turned, and so begins such a list at its
 * newest row. `own` is what React Native tells of the list.
 */
internal class AsSeen(private val own: AccessibilityDelegateCompat?) :
  AccessibilityDelegateCompat() {
  override fun onInitializeAccessibilityEvent(host: View, event: AccessibilityEvent) {
    if (own == null) super.onInitializeAccessibilityEvent(host, event)
    else own.onInitializeAccessibilityEvent(host, event)
  }

  override fun onInitializeAccessibilityNodeInfo(host: View, info: AccessibilityNodeInfoCompat) {
    if (own == null) super.onInitializeAccessibilityNodeInfo(host, info)
    else own.onInitializeAccessibilityNodeInfo(host, info)
    val read = runCatching { readAsSeen(host as ViewGroup) }.getOrNull() ?: return
    for (view in read) info.removeChild(view)
    for (view in read) info.addChild(view)
  }
}

/** What a screen reader stops at. Within a row, everything stands upright. */
internal fun readAsSeen(list: ViewGroup): List<View> {
  val read = ArrayList<View>().also(list::addChildrenForAccessibility)
  val rows = list.getChildAt(0)
  return read.sortedByDescending { rowOf(it, rows).top }
}

private tailrec fun rowOf(view: View, rows: View): View {
  val parent = view.parent as? View
  return if (parent == null || parent === rows) view else rowOf(parent, rows)
}
