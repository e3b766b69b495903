package phone

import java.io.File
import java.net.URL
import java.net.URLClassLoader
import java.nio.file.Files

/** The latest phone's, which the server goes by. */
var clock: () -> Long = { 0 }

/** What the user finds in the list of notifications. */
data class Notice(
  val tag: String?,
  val id: Int,
  val channel: String,
  val title: String?,
  val text: String?,
  val label: String?,
  val link: String?,
  val extras: Map<String, Any?>,
  val actions: Map<String, Any> = emptyMap(),
)

/** Apps that do this with a file of this type. */
data class Offer(val action: String, val type: String?, val address: String)

class Job(
  val id: Int,
  val service: String,
  val extras: Map<String, Any?>,
  val period: Long?,
  val needsNetwork: Boolean,
  val isPersisted: Boolean,
  val backoff: Long,
  var due: Long,
) {
  var failures = 0
  var isRunning = false
}

/** The app while it is in memory. Each one has its own copy of all its classes. */
interface AppProcess {
  fun open()
  fun leave()
  fun swipeAway()
  fun destroyModules()
  fun call(module: String, function: String, vararg arguments: Any?): Any?
  /** The app's code wants to hear of this event from now on. */
  fun listen(module: String, event: String)
  fun press(action: Any)
  /** Another app opens this one for it. */
  fun share(words: String?, file: String?)
  /** The system's sheet with apps for a file, while it is open. */
  val sheet: List<Offer>?
  fun closeSheet()
  /** What the user drags here from another app. */
  fun drop(addresses: List<String>, types: List<String>): Boolean
  /** Whether pictures of the app show what is on its screen. */
  val isPictured: Boolean
  /** Whether the keyboard may learn from a field that gets the focus while a child writes, or doesn't. */
  fun learns(isChild: Boolean): Boolean
  fun startJob(job: Job): Boolean
  fun stopJob(job: Job)
  fun timeOut(service: String)
  fun runMain(): Boolean
  /** On the clock `awake`. */
  fun nextTimer(): Long?
  fun runTimer()
  val events: List<Pair<String, Any?>>
  /** What the app's code does while no screen is open. */
  val tasks: List<String>
  fun finishTasks()
}

/**
 * A phone: what is left when the app's process ends, and the rules by which Android starts, stops
 * and refuses. Its time passes only in `pass`.
 */
class Phone(val api: Int = 36, private val syncLimit: Long = 6 * 60 * 60 * 1000L) {
  var now = 0L
    private set
  /** Stands still while the phone sleeps, as timers do. */
  var awake = 0L
    private set

  var sleeps = false
  var isOnline = true
  var leftAt: Long? = 0
  val isInFront
    get() = leftAt == null

  val allowed =
    mutableSetOf("android.permission.POST_NOTIFICATIONS", "android.permission.RECORD_AUDIO")
  val disk = mutableMapOf<String, MutableMap<String, Any?>>()
  val speech = Speech()
  val sound = Sound(this)
  /** What was copied last, and whether it is marked as sensitive. */
  var copied: Pair<String, Boolean>? = null
  val lent = mutableMapOf<String, Lent>()
  val keys = mutableMapOf<String, ByteArray>()
  val folder: File = Files.createTempDirectory("phone").toFile()

  val notices = linkedMapOf<Pair<String?, Int>, Notice>()
  /** All that the user has heard, in order. */
  val heard = mutableListOf<Notice>()
  val channels = mutableMapOf<String, Int>()
  val jobs = linkedMapOf<Int, Job>()
  /** Services in the foreground, with their type and since when. */
  val foreground = mutableMapOf<String, Pair<String, Long>>()
  val wakeLocks = mutableSetOf<Any>()
  /** After which the system ends a connection whose other side takes nothing. */
  var longestSilenceMs: Int? = null
  /** What a connection takes beyond that which is under way. */
  var mostUnsentBytes: Int? = null
  val crashes = mutableListOf<String>()
  var jobRuns = 0

  var app: AppProcess? = null
    private set

  fun open(): AppProcess {
    leftAt = null
    return process().also { it.open(); settle() }
  }

  fun leave() {
    leftAt = now
    app?.leave()
    settle()
  }

  /** From the list of recent apps. The process goes on. */
  fun swipeAway() {
    app?.swipeAway()
    settle()
  }

  init {
    clock = { now }
    Thread.setDefaultUncaughtExceptionHandler { _, error ->
      crash(error.stackTraceToString().lines().take(4).joinToString(" "))
    }
  }

  fun process(): AppProcess = app ?: AppClasses().start(this).also { app = it }

  /** The system takes the memory back, or the app has crashed. */
  fun endProcess() {
    app = null
    if (isInFront) leftAt = now
    foreground.clear()
    wakeLocks.clear()
    sound.forgetApp()
    notices.values.removeIf { it.id in serviceNotices }
    serviceNotices.clear()
    for (job in jobs.values.filter { it.isRunning }) jobEnded(job, again = true)
  }

  val serviceNotices = mutableSetOf<Int>()

  fun restart() {
    endProcess()
    notices.clear()
    jobs.values.removeIf { !it.isPersisted }
  }

  /** The user lets an app do something, or no longer. */
  fun allow(permission: String, isAllowed: Boolean) {
    val name = "android.permission.$permission"
    if (isAllowed) allowed += name else allowed -= name
  }

  fun crash(why: String) {
    crashes += why
    endProcess()
  }

  fun jobEnded(job: Job, again: Boolean) {
    job.isRunning = false
    if (jobs[job.id] !== job) return
    when {
      again -> job.due = now + job.backoff * (1L shl minOf(job.failures++, 9))
      job.period != null -> job.due = now + job.period
      else -> jobs.remove(job.id)
    }
  }

  fun pass(hours: Int = 0, minutes: Int = 0, seconds: Int = 0) {
    val end = now + ((hours * 60L + minutes) * 60 + seconds) * 1000
    settle()
    while (true) {
      val ready = jobs.values.filter { !it.isRunning && (isOnline || !it.needsNetwork) }
      val job = ready.minByOrNull { it.due }
      val timer = if (sleeps) null else app?.nextTimer()?.let { now + it - awake }
      val limited = foreground.entries.find { it.value.first == "dataSync" && api >= 35 }
      val timeOut = limited?.let { it.value.second + syncLimit }
      val next = listOfNotNull(job?.due, timer, timeOut).minOrNull()?.coerceAtLeast(now) ?: break
      if (next > end) break
      moveTo(next)
      when {
        timeOut == next -> {
          app?.timeOut(limited.key)
          settle()
          val goesOn = foreground[limited.key] === limited.value
          if (goesOn) crash("${limited.key} did not stop in time")
        }
        job != null && job.due <= next -> run(job)
        else -> app?.runTimer()
      }
      settle()
    }
    moveTo(end)
  }

  /** A slow line: time passes while the app waits for an answer. */
  fun lag(ms: Long) = moveTo(now + ms)

  private fun moveTo(time: Long) {
    if (!sleeps) awake += time - now
    now = time
  }

  private fun run(job: Job) {
    jobRuns++
    job.isRunning = true
    if (!process().startJob(job)) jobEnded(job, again = false)
  }

  /** Waits until the app has nothing left to do but to wait. */
  fun settle() {
    var quiet = 0
    while (quiet < 4) {
      val isBusy = app?.runMain() == true || Thread.getAllStackTraces().any(::works)
      quiet = if (isBusy) 0 else quiet + 1
      Thread.sleep(1)
    }
  }

  private fun works(thread: Map.Entry<Thread, Array<StackTraceElement>>) =
    thread.key.name.startsWith("DefaultDispatcher") &&
      thread.value.any { it.methodName == "executeTask" || it.methodName == "runSafely" }
}

/** All but the phone itself is loaded anew for each process. */
private class AppClasses :
  URLClassLoader(
    System.getProperty("java.class.path").split(File.pathSeparator).map { File(it).toURI().toURL() }
      .toTypedArray<URL>(),
    Phone::class.java.classLoader,
  ) {
  override fun loadClass(name: String, resolve: Boolean): Class<*> {
    val isOwn = OWN.any(name::startsWith)
    if (!isOwn) return super.loadClass(name, resolve)
    return synchronized(getClassLoadingLock(name)) { findLoadedClass(name) ?: findClass(name) }
  }

  fun start(phone: Phone): AppProcess {
    val app = loadClass("android.App", true)
    return app.getConstructor(Phone::class.java).newInstance(phone) as AppProcess
  }

  private companion object {
    val OWN =
      listOf("app.", "android.", "androidx.", "com.facebook.", "expo.", "kotlinx.coroutines.")
  }
}
