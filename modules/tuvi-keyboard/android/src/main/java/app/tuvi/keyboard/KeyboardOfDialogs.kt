package app.tuvi.keyboard

import android.view.ViewTreeObserver.OnWindowFocusChangeListener
import android.view.Window
import android.view.inputmethod.InputMethodManager
import android.widget.EditText
import com.facebook.react.interfaces.ExtraWindowEventListener

/**
 * Opens the keyboard with a `Modal` whose field begins with the focus. React Native asks for it while
 * the window is still on its way to the front, and Android gives it to no other than the one in front.
 */
internal object KeyboardOfDialogs : ExtraWindowEventListener {
  override fun onExtraWindowCreate(window: Window) {
    val content = window.decorView
    content.viewTreeObserver.addOnWindowFocusChangeListener(
      object : OnWindowFocusChangeListener {
        override fun onWindowFocusChanged(hasFocus: Boolean) {
          if (!hasFocus) return
          content.viewTreeObserver.removeOnWindowFocusChangeListener(this)
          // The system's keyboard service is told right after this.
          content.post { openKeyboard(window) }
        }
      }
    )
  }

  override fun onExtraWindowDestroy(window: Window) = Unit

  private fun openKeyboard(window: Window) {
    val field = window.currentFocus as? EditText ?: return
    if (!field.showSoftInputOnFocus) return
    window.context.getSystemService(InputMethodManager::class.java).showSoftInput(field, 0)
  }
}
