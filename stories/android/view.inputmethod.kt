package android.view.inputmethod

class EditorInfo {
  companion object {
    const val IME_FLAG_NO_PERSONALIZED_LEARNING = 0x1000000
  }
}
