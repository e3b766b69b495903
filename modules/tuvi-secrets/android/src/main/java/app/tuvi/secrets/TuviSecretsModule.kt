package app.tuvi.secrets

import android.content.ClipData
import android.content.ClipboardManager
import android.content.Context
import android.os.PersistableBundle
import android.view.WindowManager
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import kotlinx.coroutines.launch

/** Has a name since Android 13, and keyboards knew it before. */
private const val IS_SENSITIVE = "android.content.extra.IS_SENSITIVE"

/** Secrets that the user copies, and those that stand on the screen. */
class TuviSecretsModule : Module() {
  @Volatile private var isOnScreen = false
  private var isInFront = true

  override fun definition() = ModuleDefinition {
    Name("TuviSecrets")

    /** Android doesn't show what it copies here, and keyboards don't keep it. */
    AsyncFunction("copy") { text: String ->
      val context = appContext.reactContext ?: throw Exceptions.ReactContextLost()
      val clip = ClipData.newPlainText(null, text)
      clip.description.extras = PersistableBundle().apply { putBoolean(IS_SENSITIVE, true) }
      val clipboard = context.getSystemService(Context.CLIPBOARD_SERVICE) as ClipboardManager
      clipboard.setPrimaryClip(clip)
    }

    /** Meanwhile nobody gets a picture of the app, and neither does the list of recent apps. */
    Function("setOnScreen") { value: Boolean ->
      isOnScreen = value
      // Android takes its picture of an app that is left a little later.
      appContext.mainQueue.launch { if (isInFront || isOnScreen) guardWindow() }
    }

    OnActivityEntersForeground {
      isInFront = true
      guardWindow()
    }

    OnActivityEntersBackground { isInFront = false }
  }

  /** The activity may have been replaced since the last time. */
  private fun guardWindow() {
    val window = appContext.currentActivity?.window ?: return
    val unpictured = WindowManager.LayoutParams.FLAG_SECURE
    if (isOnScreen) window.addFlags(unpictured) else window.clearFlags(unpictured)
  }
}
