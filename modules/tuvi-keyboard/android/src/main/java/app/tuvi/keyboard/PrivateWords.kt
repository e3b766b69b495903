package app.tuvi.keyboard

import android.view.View
import android.view.ViewTreeObserver.OnGlobalFocusChangeListener
import android.view.inputmethod.EditorInfo
import android.widget.EditText

/**
 * Lets the keyboard learn nothing of what a child writes: it would suggest those words to whoever
 * writes next, and that may be the person of whom the child has told.
 */
internal object PrivateWords : OnGlobalFocusChangeListener {
  @Volatile var isOn = false

  /** The keyboard is told of the field right after this. */
  override fun onGlobalFocusChanged(before: View?, focused: View?) {
    if (!isOn || focused !is EditText) return
    focused.imeOptions = focused.imeOptions or EditorInfo.IME_FLAG_NO_PERSONALIZED_LEARNING
  }
}
