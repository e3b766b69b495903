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
/** Twice this still leaves time within a request's own limit of eight seconds. */
private const val CONNECT_WITHIN_S = 3L

/** The replies that the network's own code keeps. Null until the app has begun. */
internal var replies: Cache? = null
  private set

/**
 * Each part of the app makes its own way to the network, with a store of replies that nobody else can
 * empty. From the first one on, they all share this one.
 *
 * They also learn to give up, which the library leaves out. An address that never answers, as the
 * newer kind on some networks, would else be tried for every request, and the next one never. And a
 * connection that died unnoticed, as while the phone slept, would be used until the system notices.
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
              .connectTimeout(CONNECT_WITHIN_S, TimeUnit.SECONDS)
              .pingInterval(PING_EVERY_S, TimeUnit.SECONDS)
              .build()
          }
        }
      }
    )
}
