package app.tuvi.notifications

import android.app.job.JobInfo
import android.app.job.JobParameters
import android.app.job.JobScheduler
import android.app.job.JobService
import android.content.ComponentName
import android.content.Context
import android.os.Handler
import android.os.Looper
import com.facebook.react.ReactApplication
import com.facebook.react.ReactHost
import com.facebook.react.ReactInstanceEventListener
import com.facebook.react.bridge.Arguments
import com.facebook.react.bridge.ReactContext
import com.facebook.react.jstasks.HeadlessJsTaskConfig
import com.facebook.react.jstasks.HeadlessJsTaskContext
import com.facebook.react.jstasks.HeadlessJsTaskEventListener

/**
 * Lets the app's code send what the user has written, as soon as there is a network. By itself that
 * code could not: its timers stop in the background, and the system may have ended it.
 */
class SendJob : JobService(), HeadlessJsTaskEventListener {
  private val main = Handler(Looper.getMainLooper())
  private var params: JobParameters? = null
  private var task: Pair<HeadlessJsTaskContext, Int>? = null

  override fun onStartJob(params: JobParameters): Boolean {
    val host = (application as? ReactApplication)?.reactHost ?: return false
    this.params = params
    isRunning = true
    host.whenReady { context -> main.post { if (this.params === params) begin(context) } }
    return true
  }

  private fun begin(context: ReactContext) {
    val tasks = HeadlessJsTaskContext.getInstance(context)
    tasks.addTaskEventListener(this)
    val config = HeadlessJsTaskConfig(TASK, Arguments.createMap(), 0, true)
    task = tasks to tasks.startTask(config)
  }

  override fun onHeadlessJsTaskStart(taskId: Int) = Unit

  override fun onHeadlessJsTaskFinish(taskId: Int) {
    if (taskId != task?.second) return
    params?.let { jobFinished(it, isWanted) }
    end()
  }

  /** The network is gone, or it took too long. */
  override fun onStopJob(params: JobParameters): Boolean {
    val running = task
    end()
    running?.let { (tasks, id) -> tasks.finishTask(id) }
    return true
  }

  private fun end() {
    task?.let { (tasks) -> tasks.removeTaskEventListener(this) }
    task = null
    params = null
    isRunning = false
  }

  companion object {
    private const val JOB_ID = 0x7016

    /** The app's code registers a task of this name, which tries to send everything once. */
    private const val TASK = "TuviSend"

    /** What the app's code says when it is left, and at the end of its task. */
    @Volatile private var isWanted = false
    @Volatile private var isRunning = false

    fun want(context: Context, isWanted: Boolean) {
      this.isWanted = isWanted
      // A job that runs is repeated where it is still wanted in the end.
      if (!isWanted || isRunning) return
      val scheduler = context.getSystemService(Context.JOB_SCHEDULER_SERVICE) as JobScheduler
      val job =
        JobInfo.Builder(JOB_ID, ComponentName(context, SendJob::class.java))
          .setRequiredNetworkType(JobInfo.NETWORK_TYPE_ANY)
          .setPersisted(true)
      scheduler.schedule(job.build())
    }
  }
}

/** Starts the app's code where it doesn't run. */
private fun ReactHost.whenReady(use: (ReactContext) -> Unit) {
  currentReactContext?.let { return use(it) }
  addReactInstanceEventListener(
    object : ReactInstanceEventListener {
      override fun onReactContextInitialized(context: ReactContext) {
        removeReactInstanceEventListener(this)
        use(context)
      }
    }
  )
  start()
}
