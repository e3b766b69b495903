package app.tuvi.notifications

import android.app.job.JobInfo
import android.app.job.JobParameters
import android.app.job.JobScheduler
import android.app.job.JobService
import android.content.ComponentName
import android.content.Context
import android.os.PersistableBundle
import kotlinx.coroutines.CoroutineScope
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.SupervisorJob
import kotlinx.coroutines.cancelChildren
import kotlinx.coroutines.launch

private const val JOB_ID = 0x7014
private const val WAIT = "wait"
private const val SHORTEST_WAIT_MS = 60_000L
private const val LONGEST_WAIT_MS = 15 * 60_000L

/**
 * One look at the bots' work, and ever rarer ones until it is done. They end when the system removes
 * the app from memory, since only there it is signed in.
 */
class LookJob : JobService() {
  private val scope = CoroutineScope(SupervisorJob() + Dispatchers.IO)

  override fun onStartJob(params: JobParameters): Boolean {
    scope.launch {
      val atWork = Follower.look(this@LookJob)
      jobFinished(params, false)
      val next = params.extras.getLong(WAIT) * 2
      if (atWork == null || atWork.isNotEmpty()) schedule(this@LookJob, next)
    }
    return true
  }

  override fun onStopJob(params: JobParameters): Boolean {
    scope.coroutineContext.cancelChildren()
    return true
  }

  companion object {
    fun schedule(context: Context, wait: Long = SHORTEST_WAIT_MS) {
      val next = wait.coerceIn(SHORTEST_WAIT_MS, LONGEST_WAIT_MS)
      val job =
        JobInfo.Builder(JOB_ID, ComponentName(context, LookJob::class.java))
          .setMinimumLatency(next)
          .setRequiredNetworkType(JobInfo.NETWORK_TYPE_ANY)
          .setExtras(PersistableBundle().apply { putLong(WAIT, next) })
          .build()
      scheduler(context).schedule(job)
    }

    fun cancel(context: Context) = scheduler(context).cancel(JOB_ID)

    private fun scheduler(context: Context) =
      context.getSystemService(Context.JOB_SCHEDULER_SERVICE) as JobScheduler
  }
}
