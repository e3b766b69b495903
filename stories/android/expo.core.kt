package expo.modules.core.interfaces

import android.app.Activity
import android.content.Context
import android.content.Intent
import android.os.Bundle

interface ReactActivityLifecycleListener {
  fun onCreate(activity: Activity, savedInstanceState: Bundle?) {}

  fun onNewIntent(intent: Intent) = false
}

interface Package {
  fun createReactActivityLifecycleListeners(
    activityContext: Context
  ): List<ReactActivityLifecycleListener> = listOf()
}
