package androidx.core.view.accessibility

import android.view.View

/** What a screen reader learns of a view. */
class AccessibilityNodeInfoCompat {
  val children = mutableListOf<View>()

  fun addChild(view: View) {
    children += view
  }

  fun removeChild(view: View) = children.remove(view)
}
