package android

import android.app.Activity
import android.app.PendingIntent
import android.app.Service
import android.app.job.JobParameters
import android.app.job.JobService
import android.content.BroadcastReceiver
import android.content.ClipData
import android.content.ClipDescription
import android.content.Context
import android.content.Intent
import android.net.Uri
import android.os.PersistableBundle
import android.view.DragEvent
import android.view.WindowManager
import android.widget.EditText
import app.tuvi.filedrop.SharedTextPackage
import app.tuvi.keyboard.PrivateWords
import com.facebook.react.ReactApplication
import com.facebook.react.bridge.ReactContext
import com.facebook.react.jstasks.HeadlessJsTaskContext
import expo.modules.kotlin.AppContext
import expo.modules.kotlin.modules.Module
import java.util.concurrent.ConcurrentLinkedQueue
import java.util.concurrent.PriorityBlockingQueue
import phone.AppProcess
import phone.Job
import phone.Offer
import phone.Phone

object R {
  object drawable {
    const val stat_notify_chat = 1
    const val stat_sys_phone_call = 2
    const val ic_menu_close_clear_cancel = 3
  }
}

class ForbiddenStart(why: String) : IllegalStateException(why)

/** The process: its main thread, its services and its modules. */
class App(val phone: Phone) : Context(), AppProcess, ReactApplication {
  class Timer(val due: Long, val run: () -> Unit) : Comparable<Timer> {
    override fun compareTo(other: Timer) = due.compareTo(other.due)
  }

  private val main = ConcurrentLinkedQueue<() -> Unit>()
  private val timers = PriorityBlockingQueue<Timer>()
  private val services = mutableMapOf<String, Service>()
  private val jobs = mutableMapOf<String, JobService>()
  private val modules = mutableMapOf<String, Module>()
  private var starts = 0
  val receivers = mutableMapOf<BroadcastReceiver, String>()
  val activity by lazy { Activity() }
  /** Only an app whose screens have been opened has one. */
  var react: ReactContext? = null
  override val events = mutableListOf<Pair<String, Any?>>()
  override val tasks
    get() = react?.tasks?.values.orEmpty().toList()

  val isAlive
    get() = phone.app == null || phone.app === this

  init {
    current = this
    System.setProperty("kotlinx.coroutines.main.delay", "true")
    android.security.keystore.install(phone)
  }

  fun post(task: () -> Unit) {
    main.add(task)
  }

  fun after(ms: Long, task: () -> Unit) = Timer(phone.awake + ms, task).also(timers::add)

  fun cancel(timer: Timer) = timers.remove(timer)

  override fun finishTasks() {
    val context = react ?: return
    context.tasks.keys.toList().forEach(HeadlessJsTaskContext.getInstance(context)::finishTask)
    phone.settle()
  }

  override fun runMain(): Boolean {
    var ran = false
    while (true) {
      val task = main.poll() ?: return ran
      ran = true
      try {
        task()
      } catch (error: Throwable) {
        phone.crash(error.toString())
        return true
      }
    }
  }

  override fun nextTimer() = timers.peek()?.due

  override fun runTimer() {
    timers.poll()?.run?.invoke()
  }

  override fun open() {
    react = react ?: ReactContext()
    for (module in modules.values) module.tell("OnActivityEntersForeground")
  }

  override fun leave() = modules.values.forEach { it.tell("OnActivityEntersBackground") }

  override fun swipeAway() = services.values.toList().forEach { it.onTaskRemoved(null) }

  override fun destroyModules() {
    modules.values.forEach { it.tell("OnDestroy") }
    modules.clear()
  }

  override fun call(module: String, function: String, vararg arguments: Any?) =
    moduleOf(module).call(function, arguments.toList())

  override fun listen(module: String, event: String) = moduleOf(module).tell("start $event")

  private fun moduleOf(name: String) =
    modules.getOrPut(name) {
      val type = Class.forName(name, true, javaClass.classLoader)
      (type.getConstructor().newInstance() as Module).also {
        it.appContext = AppContext(this)
        it.definition.tell("OnCreate")
      }
    }

  override fun share(words: String?, file: String?) {
    val intent = Intent("android.intent.action.SEND")
    words?.let { intent.putExtra(Intent.EXTRA_TEXT, it) }
    file?.let { intent.putExtra(Intent.EXTRA_STREAM, Uri.parse(it)) }
    for (listener in SharedTextPackage().createReactActivityLifecycleListeners(activity)) {
      listener.onNewIntent(intent)
    }
  }

  fun broadcast(news: Intent) =
    receivers.filterValues { it == news.action }.keys.forEach { it.onReceive(this, news) }

  var lastRequest = 0
    private set
  override var sheet: List<Offer>? = null
    private set

  fun openSheet(chooser: Intent, request: Int) {
    lastRequest = request
    val others = chooser.extras[Intent.EXTRA_ALTERNATE_INTENTS] as Array<*>
    sheet =
      (listOf(chooser.extras[Intent.EXTRA_INTENT]) + others).map {
        val intent = it as Intent
        val address = intent.data ?: intent.extras[Intent.EXTRA_STREAM]
        Offer(intent.action!!.substringAfterLast('.'), intent.type, "$address")
      }
  }

  override fun closeSheet() {
    sheet = null
    modules.values.forEach { it.tell("OnActivityResult") }
  }

  override fun drop(addresses: List<String>, types: List<String>): Boolean {
    val description = ClipDescription(types)
    val data = ClipData(addresses.map { ClipData.Item(Uri.parse(it)) }, description)
    val surface = activity.content.views.lastOrNull() ?: return false
    return listOf(DragEvent.ACTION_DRAG_STARTED, DragEvent.ACTION_DROP).all {
      surface.onDragEvent(DragEvent(it, data, description))
    }
  }

  override val isPictured
    get() = activity.window.flags and WindowManager.LayoutParams.FLAG_SECURE == 0

  override fun learns(isChild: Boolean): Boolean {
    PrivateWords.isOn = isChild
    val field = EditText(activity)
    PrivateWords.onGlobalFocusChanged(null, field)
    return field.imeOptions == EditText.SEND
  }

  override fun press(action: Any) {
    val pending = action as PendingIntent
    if (pending.isService) startService(pending.intent) else phone.open()
  }

  /** Within some seconds after it was left, an app may still do what one in front may. */
  fun mayStart(grace: Long) = phone.leftAt.let { it == null || phone.now - it <= grace }

  fun start(intent: Intent) {
    val name = intent.component!!
    if (!mayStart(60_000) && phone.foreground.isEmpty()) {
      throw ForbiddenStart("Not allowed to start service $name: app is in background")
    }
    post {
      val service = services.getOrPut(name) { create(name).also { it.onCreate() } }
      service.mayBeShown = service.mayBeShown || mayStart(5_000)
      service.startsSeen = ++starts
      service.onStartCommand(intent, 0, service.startsSeen)
    }
  }

  /** One that has ended can't end its successor. */
  fun stop(service: Service) {
    val name = service.javaClass.name
    if (services[name] === service) stop(name)
  }

  fun stop(name: String): Boolean {
    val service = services.remove(name) ?: return false
    phone.foreground.remove(name)
    service.shownAs?.let { id ->
      phone.serviceNotices -= id
      phone.notices.remove(null to id)
    }
    service.onDestroy()
    return true
  }

  private fun create(name: String) =
    Class.forName(name, true, javaClass.classLoader).getConstructor().newInstance() as Service

  override fun startJob(job: Job): Boolean {
    val service = jobs.getOrPut(job.service) { create(job.service) as JobService }
    return service.onStartJob(JobParameters(job.id, PersistableBundle(job.extras.toMutableMap())))
  }

  override fun stopJob(job: Job) {
    val service = jobs[job.service] ?: return
    service.onStopJob(JobParameters(job.id, PersistableBundle(job.extras.toMutableMap())))
  }

  override fun timeOut(service: String) = services[service]!!.run { onTimeout(startsSeen, 1) }

  companion object {
    lateinit var current: App
  }
}
