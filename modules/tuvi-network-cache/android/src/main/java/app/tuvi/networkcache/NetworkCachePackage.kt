package app.tuvi.networkcache

import android.app.Application
import android.content.Context
import com.facebook.react.modules.network.OkHttpClientProvider
import expo.modules.core.interfaces.ApplicationLifecycleListener
import expo.modules.core.interfaces.Package
import java.io.File
import java.util.concurrent.TimeUnit
import okhttp3.Cache

private const val FOLDER = "http-cache"
private const val MOST_BYTES = 10L * 1024 * 1024
private const val PING_EVERY_S = 15L

/** The replies that the network's own code keeps. Null until the app has begun. */
internal var replies: Cache? = null
  private set

/**
 * Each part of the app makes its own way to the network, with a store of replies that nobody else can
 * empty. From the first one on, they all share this one.
 *
 * They also ask now and then whether a connection still leads anywhere. One that died unnoticed, as
 * while the phone slept, would be used for every further request, and each would run out of time.
 */
class NetworkCachePackage : Package {
  override fun createApplicationLifecycleListeners(context: Context) =
    listOf(
      object : ApplicationLifecycleListener {
        override fun onCreate(application: Application) {
          val shared = Cache(File(application.cacheDir, FOLDER), MOST_BYTES)
          replies = shared
          OkHttpClientProvider.setOkHttpClientFactory {
            OkHttpClientProvider.createClientBuilder()
              .cache(shared)
              .pingInterval(PING_EVERY_S, TimeUnit.SECONDS)
              .build()
          }
        }
      }
    )
}
