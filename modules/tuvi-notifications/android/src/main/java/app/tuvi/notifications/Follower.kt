package app.tuvi.notifications

import android.app.ActivityManager
import android.app.ActivityManager.RunningAppProcessInfo
import android.content.Context
import android.os.SystemClock
import androidx.core.app.NotificationManagerCompat
import kotlinx.coroutines.CoroutineScope
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.SupervisorJob
import kotlinx.coroutines.launch
import kotlinx.coroutines.sync.Mutex
import kotlinx.coroutines.sync.withLock

/** How often the phone looks whether old notices can go. */
private const val TIDY_PAUSE_MS = 60_000L
private const val REST = "tuvi-rest"

/**
 * Looks how far the bots have come and tells the user the news: in jobs, which outlive the app and
 * a restart of the phone, and in a service that shows the work to whoever wants that.
 */
internal object Follower {
  private val scope = CoroutineScope(SupervisorJob() + Dispatchers.IO)
  private val turn = Mutex()
  @Volatile private var account: Account? = null
  /** Null in a process that the user has not seen. */
  @Volatile private var leftAt: Long? = null
  private var tidiedAt: Long? = null

  /** The chat that the user is looking at, which needs no notices. */
  @Volatile var openBotId: String? = null
  @Volatile var openThreadId: String? = null

  fun follow(context: Context, account: Account) {
    val isKnown = this.account == account
    this.account = account
    if (!isKnown) scope.launch { keep(context, account) }
    begin(context)
  }

  /** A phone that can't keep it tells the news for as long as the app is in memory. */
  @Synchronized
  private fun keep(context: Context, account: Account) {
    if (this.account === account) runCatching { Vault(context).write(account) }
  }

  /** What the user has set going needs somebody who looks. */
  fun leave(context: Context) {
    leftAt = SystemClock.elapsedRealtime()
    openBotId = null
    openThreadId = null
    begin(context, isInApp = false)
  }

  /**
   * Nothing of what the parent is told may appear before a child. The app's process may end while one
   * has the phone, so this holds until the app says that the parent is back.
   */
  @Synchronized
  fun rest(context: Context, isResting: Boolean) {
    if (isResting == isResting(context)) return
    restStore(context).edit().putBoolean(REST, isResting).commit()
    if (!isResting) return begin(context)
    LiveService.stop(context)
    Notices.removeAll(context)
    RunNews(context).forgetWaiting()
    ChildNews(context).clear()
  }

  private fun isResting(context: Context) = restStore(context).getBoolean(REST, false)

  private fun restStore(context: Context) = context.getSharedPreferences(REST, Context.MODE_PRIVATE)

  fun stop(context: Context, isSignedOut: Boolean) {
    forget(context)
    LiveService.stop(context)
    if (isSignedOut) Notices.removeNews(context)
  }

  val locale
    get() = account?.locale

  fun notices(context: Context): Notices? = locale?.let { Notices(context, it) }

  private fun begin(context: Context, isInApp: Boolean = isAppInFront()) {
    if (!mayNotify(context)) return LookJob.cancel(context)
    if (account == null) return
    scope.launch {
      LookJob.keepLooking(context)
      val atWork = goRound(context, isInApp)
      if (account != null && atWork?.isEmpty() != true) goOn(context)
    }
  }

  private fun mayNotify(context: Context) =
    NotificationManagerCompat.from(context).areNotificationsEnabled()

  /** The service's clock stands still while the phone sleeps. That of the job doesn't. */
  private fun goOn(context: Context) {
    if (LiveSettings.of(context).liveConnection) LiveService.start(context)
    LookJob.schedule(context)
  }

  @Synchronized
  private fun forget(context: Context) {
    account = null
    Vault(context).clear()
    RunNews(context).clear()
    ChildNews(context).clear()
    LookJob.cancel(context)
  }

  /** After the children somebody looks also where news of bots is unwanted. Gives what `look` does. */
  suspend fun goRound(context: Context, isInApp: Boolean = isAppInFront()): List<Run>? {
    val hasToGoOn = turn.withLock { lookAfterChildren(context) }
    if (!LiveSettings.of(context).wantsNothing) return look(context, isInApp)
    if (!hasToGoOn) LookJob.cancel(context)
    return emptyList()
  }

  private fun lookAfterChildren(context: Context): Boolean {
    if (isResting(context)) return true
    val current = runCatching { restored(context) }.getOrElse { return true }
    if (current == null || !mayNotify(context)) return false
    val hasChildren = ChildNews(context).hasChildren(current)
    if (hasChildren == true) {
      runCatching { current.loadChildAlerts() }.onSuccess { tellAlerts(it, current, context) }
    }
    return !LiveSettings.of(context).wantsNothing || hasChildren != false
  }

  @Synchronized
  private fun tellAlerts(alerts: List<ChildAlert>, current: Account, context: Context) {
    if (isResting(context) || !isFollowed(current)) return
    val notices = Notices(context, current.locale)
    notices.keepChildren(alerts.map { it.childId }.toSet())
    ChildNews(context).among(alerts).map { it.childId }.toSet().forEach(notices::tellOfChild)
  }

  /** Gives what is at work, the latest first, or null when that can't be known now. */
  suspend fun look(context: Context, isInApp: Boolean = isAppInFront()): List<Run>? =
    turn.withLock {
      if (isResting(context)) return emptyList()
      val current = runCatching { restored(context) }.getOrElse { return null }
      if (current == null || !mayNotify(context)) {
        LookJob.cancel(context)
        return emptyList()
      }
      // In the app the inbox tells of the others.
      val selected = current.spaceId
      val spaces = if (isInApp) listOf(selected) else RunNews(context).spaces(selected)
      val answers = spaces.mapNotNull { lookAt(it, current, context, isInApp) }
      if (answers.isEmpty()) null else answers.flatten().sortedBy { it.ageMs }
    }

  /** After the system has ended the app. */
  @Synchronized
  private fun restored(context: Context): Account? =
    account ?: Vault(context).read().also { account = it }

  private fun lookAt(
    spaceId: String,
    current: Account,
    context: Context,
    isInApp: Boolean,
  ): List<Run>? {
    val runs =
      try {
        current.loadRuns(spaceId)
      } catch (_: SignedOutException) {
        // A space that is gone is refused in the same way.
        if (spaceId.isNotEmpty() && current.isSignedIn()) RunNews(context).forget(spaceId)
        else if (isFollowed(current)) forget(context)
        return emptyList()
      } catch (_: Exception) {
        return null
      }
    val chats = readElsewhere(runs, spaceId, current, context, isInApp)
    val isTold = tellNews(runs, spaceId, current, context, isInApp, chats)
    return if (isTold) runs.filter { it.isAtWork } else null
  }

  /** Before the phone rings, it looks what has been read on other devices. */
  private fun readElsewhere(
    runs: List<Run>,
    spaceId: String,
    current: Account,
    context: Context,
    isInApp: Boolean,
  ): Map<String, Chat> {
    val settings = LiveSettings.of(context)
    val rings =
      RunNews(context).peek(runs, spaceId).any { settings.wants(it) && !isSeen(it, isInApp) }
    val now = SystemClock.elapsedRealtime()
    val mayTidy = Notices.hasNews(context) && tidiedAt?.let { now - it < TIDY_PAUSE_MS } != true
    if (!rings && !mayTidy) return emptyMap()
    tidiedAt = now
    return runCatching { current.loadChats() }.getOrDefault(emptyMap())
  }

  /** False when the user has signed out meanwhile, or a child has come. */
  @Synchronized
  private fun tellNews(
    runs: List<Run>,
    spaceId: String,
    current: Account,
    context: Context,
    isInApp: Boolean,
    chats: Map<String, Chat>,
  ): Boolean {
    if (isResting(context) || !isFollowed(current)) return false
    val settings = LiveSettings.of(context)
    val notices = Notices(context, current.locale)
    for (run in RunNews(context).among(runs, spaceId)) {
      val chat = chats[run.chatId]
      // A failure leaves nothing unread.
      val isRead = run.status == "completed" && chat?.isRead == true
      if (settings.wants(run) && !isRead && !isSeen(run, isInApp)) notices.tell(run, chat)
    }
    notices.removeRead(chats, runs, spaceId)
    return true
  }

  private fun isFollowed(current: Account) = account?.token == current.token

  /** In the app the user sees by themselves what has been done, and in a chat all that it needs. */
  private fun isSeen(run: Run, isInApp: Boolean): Boolean {
    val threadId = openThreadId
    val isOpen =
      run.threadId == threadId ||
        (threadId == null && run.groupId == null && run.botId == openBotId)
    val wasInApp = leftAt?.let { run.ageMs >= SystemClock.elapsedRealtime() - it } ?: false
    return isOpen || (!run.needsAttention && (isInApp || wasInApp))
  }

  private fun isAppInFront(): Boolean {
    val process = RunningAppProcessInfo().also(ActivityManager::getMyMemoryState)
    return process.importance == RunningAppProcessInfo.IMPORTANCE_FOREGROUND
  }
}
