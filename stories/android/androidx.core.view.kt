package androidx.core.view

import android.view.View
import android.view.accessibility.AccessibilityEvent
import androidx.core.view.accessibility.AccessibilityNodeInfoCompat

open class AccessibilityDelegateCompat {
  open fun onInitializeAccessibilityEvent(host: View, event: AccessibilityEvent) = Unit

  open fun onInitializeAccessibilityNodeInfo(host: View, info: AccessibilityNodeInfoCompat) {
    val children = ArrayList<View>().also(host::addChildrenForAccessibility)
    children.forEach(info::addChild)
  }
}
