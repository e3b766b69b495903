package app.tuvi.notifications

import expo.modules.kotlin.Promise
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** The way from the app's code to what it does while no screen is open. */
class TuviNotificationsModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("TuviNotifications")

    AsyncFunction("startCall") { botName: String, promise: Promise ->
      val context = appContext.reactContext
      if (context == null) promise.resolve(false)
      else CallService.start(context, botName) { isRunning -> promise.resolve(isRunning) }
    }

    AsyncFunction<Unit>("stopCall") { stopCall() }

    // The code that held the call is gone when it is loaded anew.
    OnDestroy { stopCall() }
  }

  private fun stopCall() {
    appContext.reactContext?.let(CallService::stop)
  }
}
