package app.tuvi.networkcache

import android.app.Activity
import android.app.Application
import android.content.Context
import android.os.SystemClock
import com.facebook.react.modules.network.OkHttpClientProvider
import expo.modules.core.interfaces.ApplicationLifecycleListener
import expo.modules.core.interfaces.Package
import expo.modules.core.interfaces.ReactActivityLifecycleListener
import java.io.File
import java.util.concurrent.TimeUnit
import kotlin.concurrent.thread
import okhttp3.Cache
import okhttp3.ConnectionPool
import okhttp3.Dispatcher
import okhttp3.OkHttpClient

private const val FOLDER = "http-cache"
private const val MOST_BYTES = 10L * 1024 * 1024
/** As long as the network's own code keeps a connection that nobody uses. */
private const val LONGEST_IDLE_MS = 5 * 60 * 1000L

/** The replies that the network's own code keeps. Null until the app has begun. */
internal var replies: Cache? = null
  private set

private val connections = ConnectionPool()
private var leftAt = SystemClock.elapsedRealtime()

/**
 * Each part of the app makes its own way to the network, with a store of replies that nobody else can
 * empty. From the first one on, they all share this one.
 */
class NetworkCachePackage : Package {
  override fun createApplicationLifecycleListeners(context: Context) =
    listOf(
      object : ApplicationLifecycleListener {
        override fun onCreate(application: Application) {
          val shared = Cache(File(application.cacheDir, FOLDER), MOST_BYTES)
          replies = shared
          OkHttpClientProvider.setOkHttpClientFactory { wayToNetwork(shared) }
        }
      }
    )

  /**
   * The clock of that code stands still while the phone sleeps. Whoever comes back hours later would
   * wait for an answer on a connection that is long dead.
   */
  override fun createReactActivityLifecycleListeners(activityContext: Context) =
    listOf(
      object : ReactActivityLifecycleListener {
        override fun onPause(activity: Activity) {
          leftAt = SystemClock.elapsedRealtime()
        }

        override fun onResume(activity: Activity) {
          val wasLong = SystemClock.elapsedRealtime() - leftAt > LONGEST_IDLE_MS
          // The system refuses to close them where it draws.
          if (wasLong) thread { connections.evictAll() }
        }
      }
    )
}

private fun wayToNetwork(shared: Cache): OkHttpClient =
  OkHttpClientProvider.createClientBuilder()
    .cache(shared)
    .connectionPool(connections)
    // Without a limit, an address that never answers keeps the server's next one from its turn. Two
    // of them still leave time within the eight seconds that a request has.
    .connectTimeout(3, TimeUnit.SECONDS)
    .socketFactory(LineWatch)
    // It counts for each 64 KB that leave, which take half of it on the slowest lines.
    .writeTimeout(if (canWatch) 0L else 60L, TimeUnit.SECONDS)
    // A connection that died unnoticed, as while the phone slept, would else take every request. A
    // ping waits behind a file that is being sent, and its answer must not come late for that.
    .pingInterval(60, TimeUnit.SECONDS)
    // Of the usual five, the first screen's own requests would have to wait for others.
    .dispatcher(Dispatcher().apply { maxRequestsPerHost = maxRequests })
    .build()
