package app.tuvi.notifications

import android.app.NotificationManager
import android.content.Context
import android.content.Intent
import android.net.Uri
import android.os.Build
import android.provider.Settings
import expo.modules.kotlin.Promise
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Since Android 16. Its settings page has no name before that. */
private const val PROMOTED_SINCE = 36
private const val PROMOTED_SETTINGS = "android.settings.APP_NOTIFICATION_PROMOTION_SETTINGS"

/** The way from the app's code to what it does while no screen is open. */
class TuviNotificationsModule : Module() {
  private val context: Context
    get() = appContext.reactContext?.applicationContext ?: throw Exceptions.ReactContextLost()

  /** Those that the user's own server wants. */
  private var headers = emptyMap<String, String>()

  override fun definition() = ModuleDefinition {
    Name("TuviNotifications")

    Events("onAppRemoved")

    OnCreate { CallService.onHangUp = { sendEvent("onAppRemoved") } }

    AsyncFunction("startCall") { botName: String, promise: Promise ->
      CallService.start(context, botName) { isRunning -> promise.resolve(isRunning) }
    }

    AsyncFunction<Unit>("stopCall") { CallService.stop(context) }

    // The code that held the call is gone when it is loaded anew.
    OnDestroy { appContext.reactContext?.let(CallService::stop) }

    OnActivityEntersBackground { appContext.reactContext?.let(Follower::leave) }

    AsyncFunction("wantToSend") { isWanted: Boolean -> SendJob.want(context, isWanted) }

    AsyncFunction("setHeaders") { given: Map<String, String> -> headers = given }

    AsyncFunction("resume") { server: String, token: String, spaceId: String, locale: String ->
      Follower.follow(context, Account(server, token, spaceId, locale, headers))
    }

    AsyncFunction("rest") { isResting: Boolean -> Follower.rest(context, isResting) }

    AsyncFunction("stop") { isSignedOut: Boolean -> Follower.stop(context, isSignedOut) }

    AsyncFunction("setOpenThread") { botId: String?, threadId: String? ->
      Follower.openBotId = botId
      Follower.openThreadId = threadId
    }

    AsyncFunction<LiveSettings>("getSettings") { LiveSettings.of(context) }

    AsyncFunction("setSettings") {
        settings: LiveSettings,
        server: String,
        token: String,
        spaceId: String,
        locale: String ->
      settings.save(context)
      if (!settings.liveConnection) LiveService.stop(context)
      if (token.isNotEmpty()) {
        Follower.follow(context, Account(server, token, spaceId, locale, headers))
      }
    }

    AsyncFunction<Unit>("openSettings") {
      if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.O) {
        open(Intent(Settings.ACTION_APP_NOTIFICATION_SETTINGS))
      } else {
        val app = Uri.fromParts("package", context.packageName, null)
        open(Intent(Settings.ACTION_APPLICATION_DETAILS_SETTINGS, app))
      }
    }

    AsyncFunction<Boolean>("canPostPromotedNotifications") {
      val manager = context.getSystemService(Context.NOTIFICATION_SERVICE) as NotificationManager
      Build.VERSION.SDK_INT < PROMOTED_SINCE || manager.canPostPromotedNotifications()
    }

    Function<Boolean>("hasPromotedSettings") { Build.VERSION.SDK_INT >= PROMOTED_SINCE }

    AsyncFunction<Unit>("openPromotedSettings") { open(Intent(PROMOTED_SETTINGS)) }
  }

  private fun open(settings: Intent) {
    settings.putExtra(Settings.EXTRA_APP_PACKAGE, context.packageName)
    context.startActivity(settings.addFlags(Intent.FLAG_ACTIVITY_NEW_TASK))
  }
}
