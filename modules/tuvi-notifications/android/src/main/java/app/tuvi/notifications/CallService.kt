package app.tuvi.notifications

import android.app.PendingIntent
import android.app.Service
import android.content.Context
import android.content.Intent
import android.os.Handler
import android.os.IBinder
import android.os.Looper
import android.os.PowerManager
import androidx.core.app.NotificationChannelCompat
import androidx.core.app.NotificationCompat
import androidx.core.app.NotificationManagerCompat
import com.facebook.react.ReactApplication
import com.facebook.react.bridge.Arguments
import com.facebook.react.bridge.ReactContext
import com.facebook.react.jstasks.HeadlessJsTaskConfig
import com.facebook.react.jstasks.HeadlessJsTaskContext

/**
 * Keeps a voice call going while the app is not in front: with the microphone, with a processor that
 * stays awake, and with the app's timers, which stop in the background unless a task runs.
 */
class CallService : Service() {
  private var lastStart = 0
  private var botName = ""
  private var task: Pair<ReactContext, Int>? = null
  private var wakeLock: PowerManager.WakeLock? = null

  override fun onBind(intent: Intent?): IBinder? = null

  override fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int {
    lastStart = startId
    if (intent?.action == HANG_UP) {
      hangUp()
      return START_NOT_STICKY
    }
    botName = intent?.getStringExtra(BOT_NAME).orEmpty()
    // The system refuses the microphone once the app has left the screen, but not to a running call.
    val isShown = runCatching { startForeground(NOTIFICATION_ID, notification().build()) }.isSuccess
    val isRunning = isShown || task != null
    if (isRunning) keepAwake() else stopSelf()
    settle(isRunning)
    return START_NOT_STICKY
  }

  /** The screens are gone, but the code behind them would go on listening. */
  override fun onTaskRemoved(rootIntent: Intent?) = hangUp()

  /** The app's code tells the server, and then ends this service. */
  private fun hangUp() {
    onHangUp()
    val over = notification().clearActions().setUsesChronometer(false).build()
    if (task != null) NotificationManagerCompat.from(this).notify(NOTIFICATION_ID, over)
    val last = lastStart
    main.postDelayed({ stopSelfResult(last) }, LONGEST_END_MS)
  }

  override fun onDestroy() {
    task?.let { (context, id) -> HeadlessJsTaskContext.getInstance(context).finishTask(id) }
    wakeLock?.release()
    super.onDestroy()
  }

  private fun notification(): NotificationCompat.Builder {
    val texts = Follower.locale?.let(::textsIn) ?: this
    val channel =
      NotificationChannelCompat.Builder(CHANNEL, NotificationManagerCompat.IMPORTANCE_LOW)
        .setName(texts.getString(R.string.tuvi_calls))
        .build()
    NotificationManagerCompat.from(this).createNotificationChannel(channel)
    val openApp =
      packageManager.getLaunchIntentForPackage(packageName)?.let {
        PendingIntent.getActivity(this, 0, it, PendingIntent.FLAG_IMMUTABLE)
      }
    val hangUp = Intent(this, CallService::class.java).setAction(HANG_UP)
    return NotificationCompat.Builder(this, CHANNEL)
      .setSmallIcon(android.R.drawable.stat_sys_phone_call)
      .setContentTitle(botName)
      .setContentIntent(openApp)
      .setCategory(NotificationCompat.CATEGORY_CALL)
      .setUsesChronometer(true)
      .setOngoing(true)
      // A locked phone hides the buttons of all others.
      .setVisibility(NotificationCompat.VISIBILITY_PUBLIC)
      .addAction(
        0,
        texts.getString(R.string.tuvi_hang_up),
        PendingIntent.getService(this, 0, hangUp, PendingIntent.FLAG_IMMUTABLE),
      )
  }

  private fun keepAwake() {
    if (task != null) return
    val context = (application as? ReactApplication)?.reactHost?.currentReactContext ?: return
    val config = HeadlessJsTaskConfig(TASK, Arguments.createMap(), 0, true)
    task = context to HeadlessJsTaskContext.getInstance(context).startTask(config)
    val power = getSystemService(Context.POWER_SERVICE) as PowerManager
    wakeLock =
      power.newWakeLock(PowerManager.PARTIAL_WAKE_LOCK, "tuvi:call").apply { acquire(LONGEST_CALL_MS) }
  }

  companion object {
    private const val NOTIFICATION_ID = 0x7011
    private const val CHANNEL = "tuvi-calls"
    private const val BOT_NAME = "botName"
    private const val HANG_UP = "hangUp"

    /** The app's code registers a task of this name, which lasts as long as the call. */
    private const val TASK = "TuviCall"
    private const val LONGEST_CALL_MS = 4 * 60 * 60 * 1000L
    private const val LONGEST_END_MS = 10_000L

    /** Told when the user hangs up outside the app, or swipes the app away during a call. */
    @Volatile var onHangUp = {}

    /** Whoever waits to hear whether the service runs. Only touched on the main thread. */
    private val waiting = mutableListOf<(Boolean) -> Unit>()
    private val main = Handler(Looper.getMainLooper())

    /** A second start only changes the name. */
    fun start(context: Context, botName: String, onSettled: (Boolean) -> Unit) {
      main.post {
        waiting.add(onSettled)
        val intent = Intent(context, CallService::class.java).putExtra(BOT_NAME, botName)
        // Not as a foreground service yet: one that is then refused would bring the app down.
        runCatching { context.startService(intent) }.onFailure { settle(false) }
      }
    }

    fun stop(context: Context) {
      main.post { context.stopService(Intent(context, CallService::class.java)) }
    }

    private fun settle(isRunning: Boolean) {
      val told = waiting.toList()
      waiting.clear()
      told.forEach { it(isRunning) }
    }
  }
}
