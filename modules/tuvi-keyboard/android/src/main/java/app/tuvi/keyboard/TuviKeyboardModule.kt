package app.tuvi.keyboard

import android.app.Activity
import android.os.Build
import com.facebook.react.bridge.ReactContext
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** What React Native leaves undone where the phone's keyboard opens. */
class TuviKeyboardModule : Module() {
  private val caretInView = CaretInView()

  override fun definition() = ModuleDefinition {
    Name("TuviKeyboard")

    OnCreate {
      // Before Android 9 every window gives the focus to its first field, wanted or not.
      if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.P) {
        (appContext.reactContext as? ReactContext)?.addExtraWindowEventListener(KeyboardOfDialogs)
      }
    }

    OnActivityEntersForeground { appContext.currentActivity?.let(::watchFocus) }

    AsyncFunction("keepPrivate") { isPrivate: Boolean -> PrivateWords.isOn = isPrivate }
  }

  /** Since the last time, the activity may have been replaced. */
  private fun watchFocus(activity: Activity) =
    activity.runOnUiThread {
      activity.window.decorView.viewTreeObserver.run {
        for (listener in listOf(caretInView, PrivateWords)) {
          removeOnGlobalFocusChangeListener(listener)
          addOnGlobalFocusChangeListener(listener)
        }
      }
    }
}
