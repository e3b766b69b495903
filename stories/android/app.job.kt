package android.app.job

import android.App
import android.app.Service
import android.content.ComponentName
import android.content.Intent
import android.os.IBinder
import android.os.PersistableBundle
import phone.Job
import phone.Manifest

private const val SHORTEST_PERIOD_MS = 15 * 60_000L

class JobInfo(val job: Job) {
  class Builder(private val id: Int, private val service: ComponentName) {
    private var latency = 0L
    private var period: Long? = null
    private var network = NETWORK_TYPE_NONE
    private var isPersisted = false
    private var backoff = 30_000L
    private var extras = PersistableBundle()

    fun setMinimumLatency(ms: Long) = apply { latency = ms }

    fun setPeriodic(ms: Long) = apply { period = ms.coerceAtLeast(SHORTEST_PERIOD_MS) }

    fun setRequiredNetworkType(type: Int) = apply { network = type }

    fun setPersisted(value: Boolean) = apply { isPersisted = value }

    fun setBackoffCriteria(ms: Long, policy: Int) = apply { backoff = ms }

    fun setExtras(bundle: PersistableBundle) = apply { extras = bundle }

    fun build(): JobInfo {
      if (period != null && latency > 0) {
        throw IllegalArgumentException("Can't call setMinimumLatency() on a periodic job")
      }
      val due = App.current.phone.now + (period ?: latency)
      val needsNetwork = network != NETWORK_TYPE_NONE
      val name = service.className
      return JobInfo(Job(id, name, extras.values, period, needsNetwork, isPersisted, backoff, due))
    }
  }

  companion object {
    const val NETWORK_TYPE_NONE = 0
    const val NETWORK_TYPE_ANY = 1
    const val BACKOFF_POLICY_LINEAR = 0
    const val BACKOFF_POLICY_EXPONENTIAL = 1
  }
}

class JobParameters(val jobId: Int, val extras: PersistableBundle)

class JobScheduler {
  private val phone = App.current.phone

  /** One that runs under the same number is stopped. */
  fun schedule(info: JobInfo): Int {
    if (!App.current.isAlive) return 0
    val job = info.job
    val permission = Manifest.service(job.service)?.getAttribute("android:permission")
    if (permission != "android.permission.BIND_JOB_SERVICE") {
      throw IllegalArgumentException("Job service ${job.service}")
    }
    if (job.isPersisted && "android.permission.RECEIVE_BOOT_COMPLETED" !in Manifest.permissions) {
      throw IllegalArgumentException("Persisted jobs need RECEIVE_BOOT_COMPLETED")
    }
    val mayAsk = "android.permission.ACCESS_NETWORK_STATE" in Manifest.permissions
    if (job.needsNetwork && phone.api >= 34 && !mayAsk) {
      throw SecurityException("Jobs that want a network need ACCESS_NETWORK_STATE")
    }
    cancel(job.id)
    phone.jobs[job.id] = job
    return 1
  }

  fun cancel(id: Int) {
    val job = phone.jobs.remove(id) ?: return
    if (job.isRunning) App.current.post { App.current.stopJob(job) }
  }

  fun getPendingJob(id: Int) = phone.jobs[id]?.let(::JobInfo)
}

abstract class JobService : Service() {
  override fun onBind(intent: Intent?): IBinder? = null

  abstract fun onStartJob(params: JobParameters): Boolean

  abstract fun onStopJob(params: JobParameters): Boolean

  fun jobFinished(params: JobParameters, wantsReschedule: Boolean) {
    val phone = App.current.phone
    val job = phone.jobs[params.jobId]
    App.current.post { if (job != null && job.isRunning) phone.jobEnded(job, wantsReschedule) }
  }
}
