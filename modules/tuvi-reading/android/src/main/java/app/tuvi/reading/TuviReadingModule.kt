package app.tuvi.reading

import android.app.UiModeManager
import android.content.Context
import android.os.Build
import android.view.ViewGroup
import androidx.core.view.ViewCompat
import expo.modules.kotlin.functions.Queues
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** What React Native leaves undone for those who read with their ears, or need more contrast. */
class TuviReadingModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("TuviReading")

    Function("isContrastRaised") { isContrastRaised() }

    AsyncFunction("readAsSeen") { tag: Int ->
        val list = appContext.findView<ViewGroup>(tag) ?: return@AsyncFunction
        val own = ViewCompat.getAccessibilityDelegate(list)
        if (own !is AsSeen) ViewCompat.setAccessibilityDelegate(list, AsSeen(own))
      }
      .runOnQueue(Queues.MAIN)
  }

  /** The user chooses it for the whole phone, from Android 14 on. */
  private fun isContrastRaised(): Boolean {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.UPSIDE_DOWN_CAKE) return false
    val mode = appContext.reactContext?.getSystemService(Context.UI_MODE_SERVICE)
    return ((mode as? UiModeManager)?.contrast ?: 0f) > 0f
  }
}
