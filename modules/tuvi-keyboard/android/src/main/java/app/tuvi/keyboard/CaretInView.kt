package app.tuvi.keyboard

import android.graphics.Rect
import android.view.View
import android.view.View.OnLayoutChangeListener
import android.view.ViewTreeObserver.OnGlobalFocusChangeListener
import android.widget.EditText
import android.widget.ScrollView

/**
 * Keeps the line that is being written in view when the keyboard takes room from its page. Android
 * does that for a whole field, and so for none that is longer than the room.
 */
internal class CaretInView : OnGlobalFocusChangeListener, OnLayoutChangeListener {
  private var field: EditText? = null
  private var page: View? = null

  override fun onGlobalFocusChanged(before: View?, focused: View?) {
    page?.removeOnLayoutChangeListener(this)
    field = focused as? EditText
    page = generateSequence(field?.parent) { it.parent }.firstOrNull { it is ScrollView } as View?
    page?.addOnLayoutChangeListener(this)
  }

  override fun onLayoutChange(
    page: View,
    left: Int,
    top: Int,
    right: Int,
    bottom: Int,
    oldLeft: Int,
    oldTop: Int,
    oldRight: Int,
    oldBottom: Int,
  ) {
    val field = field ?: return
    val oldHeight = oldBottom - oldTop
    if (bottom - top >= oldHeight) return
    val caret = Rect()
    field.getFocusedRect(caret)
    // Whoever has scrolled away from it wants to stay there.
    val wasInView = heightInWindow(field) + caret.bottom - heightInWindow(page) in 0..oldHeight
    if (wasInView) field.requestRectangleOnScreen(caret, true)
  }

  private fun heightInWindow(view: View) = IntArray(2).also(view::getLocationInWindow)[1]
}
