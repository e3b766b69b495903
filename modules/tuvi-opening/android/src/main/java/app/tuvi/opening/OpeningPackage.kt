package app.tuvi.opening

import android.app.Activity
import android.app.Application
import android.content.Context
import android.content.Intent
import android.net.Uri
import android.os.Bundle
import com.facebook.react.ReactActivity
import expo.modules.core.interfaces.ApplicationLifecycleListener
import expo.modules.core.interfaces.Package
import expo.modules.core.interfaces.ReactActivityLifecycleListener

/**
 * Lets links and shares open an app that Android has ended in the background. It gives such an app
 * the activity that it had: with the intent of back then, and with the new one before any of the
 * app's code can take it.
 */
class OpeningPackage : Package {
  override fun createApplicationLifecycleListeners(context: Context) =
    listOf(
      object : ApplicationLifecycleListener {
        override fun onCreate(application: Application) =
          application.registerActivityLifecycleCallbacks(OldIntents)
      }
    )

  override fun createReactActivityLifecycleListeners(
    activityContext: Context
  ): List<ReactActivityLifecycleListener> = listOf(NewIntents(activityContext as ReactActivity))
}

/**
 * What was opened or shared once must not come again when the user only returns. Android tells in
 * time since version 10.
 */
private object OldIntents : Application.ActivityLifecycleCallbacks {
  override fun onActivityPreCreated(activity: Activity, savedInstanceState: Bundle?) {
    if (activity !is ReactActivity) return
    val isFromHistory = activity.intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY != 0
    if (savedInstanceState != null || isFromHistory) activity.intent = Intent(Intent.ACTION_MAIN)
  }

  override fun onActivityCreated(activity: Activity, savedInstanceState: Bundle?) = Unit

  override fun onActivityStarted(activity: Activity) = Unit

  override fun onActivityResumed(activity: Activity) = Unit

  override fun onActivityPaused(activity: Activity) = Unit

  override fun onActivityStopped(activity: Activity) = Unit

  override fun onActivitySaveInstanceState(activity: Activity, outState: Bundle) = Unit

  override fun onActivityDestroyed(activity: Activity) = Unit
}

private class NewIntents(private val activity: ReactActivity) : ReactActivityLifecycleListener {
  private var early: Intent? = null

  override fun onCreate(activity: Activity, savedInstanceState: Bundle?) {
    // An intent comes this far only as long as the libraries are not ready to take it.
    this.activity.addOnNewIntentListener { early = it }
  }

  /** Now they are. */
  override fun onResume(activity: Activity) {
    val intent = early ?: return
    early = null
    this.activity.onNewIntent(intent)
  }

  /** Code that begins later asks the activity what it was opened with. */
  override fun onNewIntent(intent: Intent): Boolean {
    val isShare = intent.action in listOf(Intent.ACTION_SEND, Intent.ACTION_SEND_MULTIPLE)
    activity.intent = if (isShare) Intent(Intent.ACTION_VIEW, SHARE) else intent
    return false
  }
}

/** With this link the library for shares opens the app. */
private val SHARE = Uri.parse("tuvi://expo-sharing")
