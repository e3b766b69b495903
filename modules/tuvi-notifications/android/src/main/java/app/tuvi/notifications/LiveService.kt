package app.tuvi.notifications

import android.app.Service
import android.content.Context
import android.content.Intent
import android.os.IBinder
import androidx.core.app.NotificationManagerCompat
import kotlinx.coroutines.CoroutineScope
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.Job
import kotlinx.coroutines.SupervisorJob
import kotlinx.coroutines.cancel
import kotlinx.coroutines.delay
import kotlinx.coroutines.isActive
import kotlinx.coroutines.launch

private const val STATUS_ID = 0x7013
private const val LOOK_EVERY_MS = 10_000L
/** Ten minutes without the server. */
private const val MOST_FAILURES = 60

/** Shows what the bots are doing, for as long as they do anything. */
class LiveService : Service() {
  private val scope = CoroutineScope(SupervisorJob() + Dispatchers.IO)
  private var following: Job? = null
  @Volatile private var lastStart = 0

  override fun onBind(intent: Intent?): IBinder? = null

  override fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int {
    lastStart = startId
    if (following?.isActive == true) return START_NOT_STICKY
    val first = Follower.notices(this)?.status(emptyList())
    // The system refuses once the app has left the screen.
    val isShown = first != null && runCatching { startForeground(STATUS_ID, first) }.isSuccess
    if (isShown) following = scope.launch { follow() } else giveUp()
    return START_NOT_STICKY
  }

  private suspend fun follow() {
    var failures = 0
    var shown = emptyList<String>()
    while (failures < MOST_FAILURES) {
      val atWork = Follower.look(this)
      failures = if (atWork == null) failures + 1 else 0
      // A start that came meanwhile wants another look.
      if (atWork?.isEmpty() == true && stopSelfResult(lastStart)) return
      val states = atWork.orEmpty().map { it.state }
      // Whoever has swiped it away sees changes only. Shown after the service's end, it would stay.
      if (states.isNotEmpty() && states != shown && scope.isActive) {
        val status = Follower.notices(this)?.status(atWork.orEmpty()) ?: continue
        NotificationManagerCompat.from(this).notify(STATUS_ID, status)
        shown = states
      }
      delay(LOOK_EVERY_MS)
    }
    giveUp()
  }

  /** The system lets a service of this kind run for some hours a day. */
  override fun onTimeout(startId: Int, fgsType: Int) = giveUp()

  private fun giveUp() {
    LookJob.schedule(this)
    stopSelf()
  }

  override fun onDestroy() {
    scope.cancel()
    super.onDestroy()
  }

  companion object {
    /** The system may let no service begin now. */
    fun start(context: Context) {
      runCatching { context.startService(Intent(context, LiveService::class.java)) }
    }

    fun stop(context: Context) {
      context.stopService(Intent(context, LiveService::class.java))
    }
  }
}
