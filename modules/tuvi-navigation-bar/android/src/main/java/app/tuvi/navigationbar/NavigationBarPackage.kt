package app.tuvi.navigationbar

import android.app.Activity
import android.content.Context
import android.content.res.Configuration
import android.os.Build
import android.os.Bundle
import androidx.core.view.WindowCompat
import com.facebook.react.ReactActivity
import expo.modules.core.interfaces.Package
import expo.modules.core.interfaces.ReactActivityLifecycleListener

/**
 * Keeps the system's buttons below the app as light or dark as the app. React Native looks only once,
 * before the user's own choice is known.
 */
class NavigationBarPackage : Package {
  override fun createReactActivityLifecycleListeners(activityContext: Context) =
    listOf(
      object : ReactActivityLifecycleListener {
        override fun onCreate(activity: Activity, savedInstanceState: Bundle?) {
          // Before Android 10 the bar has a colour of its own, which fits the buttons that it began with.
          if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q) return
          (activity as ReactActivity).addOnConfigurationChangedListener {
            // Only afterwards does the user's choice outweigh the system's.
            activity.window.decorView.post { colorButtons(activity) }
          }
        }
      }
    )

  private fun colorButtons(activity: Activity) {
    val night = activity.resources.configuration.uiMode and Configuration.UI_MODE_NIGHT_MASK
    WindowCompat.getInsetsController(activity.window, activity.window.decorView)
      .isAppearanceLightNavigationBars = night != Configuration.UI_MODE_NIGHT_YES
  }
}
