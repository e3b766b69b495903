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
import kotlinx.coroutines.Job
import kotlinx.coroutines.SupervisorJob
import kotlinx.coroutines.launch

private const val SOON_ID = 0x7014
private const val ROUND_ID = 0x7015
private const val WAIT = "wait"
private const val SHORTEST_WAIT_MS = 60_000L
/** The system makes no rounds that follow each other faster. */
private const val ROUND_MS = 15 * 60_000L

/**
 * One look at the bots' work, and after the children. Rounds go on for as long as the user is signed in, also when the app
 * was ended or the phone restarted. Where there is work, some looks come before the first of them.
 */
class LookJob : JobService() {
  private val scope = CoroutineScope(SupervisorJob() + Dispatchers.IO)
  /** By the number of their job, since two can run at a time. */
  private val looks = mutableMapOf<Int, Job>()

  override fun onStartJob(params: JobParameters): Boolean {
    looks[params.jobId] = scope.launch {
      val atWork = Follower.goRound(this@LookJob)
      jobFinished(params, false)
      val next = params.extras.getLong(WAIT) * 2
      val isSoon = next in 1..<ROUND_MS
      if (isSoon && atWork?.isEmpty() != true) schedule(this@LookJob, next)
    }
    return true
  }

  override fun onStopJob(params: JobParameters): Boolean {
    looks[params.jobId]?.cancel()
    return true
  }

  companion object {
    fun schedule(context: Context, wait: Long = SHORTEST_WAIT_MS) {
      val extras = PersistableBundle().apply { putLong(WAIT, wait) }
      val job = job(context, SOON_ID).setMinimumLatency(wait).setExtras(extras)
      scheduler(context).schedule(job.build())
    }

    /** Rounds that are under way keep their time. */
    fun keepLooking(context: Context) {
      if (scheduler(context).getPendingJob(ROUND_ID) != null) return
      val job = job(context, ROUND_ID).setPeriodic(ROUND_MS).setPersisted(true)
      scheduler(context).schedule(job.build())
    }

    fun cancel(context: Context) = listOf(SOON_ID, ROUND_ID).forEach(scheduler(context)::cancel)

    private fun job(context: Context, id: Int) =
      JobInfo.Builder(id, ComponentName(context, LookJob::class.java))
        .setRequiredNetworkType(JobInfo.NETWORK_TYPE_ANY)

    private fun scheduler(context: Context) =
      context.getSystemService(Context.JOB_SCHEDULER_SERVICE) as JobScheduler
  }
}
