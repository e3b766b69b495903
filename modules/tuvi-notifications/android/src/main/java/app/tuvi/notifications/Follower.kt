package app.tuvi.notifications

import android.app.ActivityManager
import android.app.ActivityManager.RunningAppProcessInfo
import android.content.Context
import androidx.core.app.NotificationManagerCompat
import kotlinx.coroutines.CoroutineScope
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.SupervisorJob
import kotlinx.coroutines.launch
import kotlinx.coroutines.sync.Mutex
import kotlinx.coroutines.sync.withLock

/**
 * Looks how far the bots have come and tells the user the news. It begins when the app is in front,
 * and goes on in a job now and then, and in a service that shows the work to whoever wants that. Both
 * end with the work.
 */
internal object Follower {
  private class Session(val account: Account, val news: RunNews)

  private val scope = CoroutineScope(SupervisorJob() + Dispatchers.IO)
  private val turn = Mutex()
  @Volatile private var session: Session? = null

  /** The chat that the user is looking at, which needs no notices. */
  @Volatile var openBotId: String? = null
  @Volatile var openThreadId: String? = null

  fun follow(context: Context, account: Account) {
    val last = session
    val isSame = last != null && last.account.copy(locale = account.locale) == account
    session = Session(account, if (isSame) last.news else RunNews())
    begin(context)
  }

  /**
   * The user leaves the app. What was done until now they have seen there and must not hear of later,
   * and whatever they have set going needs somebody who looks.
   */
  fun leave(context: Context) = begin(context, seen(isInApp = true))

  private fun begin(context: Context, seenBefore: ((Run) -> Boolean)? = null) {
    val isBlocked = !NotificationManagerCompat.from(context).areNotificationsEnabled()
    if (isBlocked || LiveSettings.of(context).wantsNothing) return
    scope.launch { if (!look(context, seenBefore).isNullOrEmpty()) goOn(context) }
  }

  /** The service's clock stands still while the phone sleeps. That of the job doesn't. */
  private fun goOn(context: Context) {
    if (LiveSettings.of(context).liveConnection) LiveService.start(context)
    LookJob.schedule(context)
  }

  fun stop(context: Context, isSignedOut: Boolean) {
    session = null
    LiveService.stop(context)
    LookJob.cancel(context)
    if (isSignedOut) Notices.removeNews(context)
  }

  fun notices(context: Context): Notices? = session?.let { Notices(context, it.account) }

  /** Gives what is at work, the latest first, or null when the server can't be reached. */
  suspend fun look(context: Context, seenBefore: ((Run) -> Boolean)? = null): List<Run>? =
    turn.withLock {
      val current = session ?: return emptyList()
      val runs =
        try {
          current.account.loadRuns()
        } catch (_: SignedOutException) {
          if (session === current) session = null
          return emptyList()
        } catch (_: Exception) {
          return null
        }
      if (session !== current) return null
      val settings = LiveSettings.of(context)
      val notices = Notices(context, current.account)
      val isSeen = seenBefore ?: seen(isAppInFront())
      for (run in current.news.among(runs)) {
        if (settings.wants(run) && !isSeen(run)) notices.tell(run)
      }
      runs.filter { it.isAtWork }
    }

  /** In the app the user sees by themselves what has been done, and in a chat all that it needs. */
  private fun seen(isInApp: Boolean): (Run) -> Boolean {
    val (botId, threadId) = openBotId to openThreadId
    return { run ->
      val isOpen =
        run.threadId == threadId ||
          (threadId == null && run.groupId == null && run.botId == botId)
      isOpen || (!run.needsAttention && isInApp)
    }
  }

  private fun isAppInFront(): Boolean {
    val process = RunningAppProcessInfo().also(ActivityManager::getMyMemoryState)
    return process.importance == RunningAppProcessInfo.IMPORTANCE_FOREGROUND
  }
}
