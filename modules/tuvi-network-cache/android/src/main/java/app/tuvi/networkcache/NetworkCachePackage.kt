package app.tuvi.networkcache

import android.app.Application
import android.content.Context
import com.facebook.react.modules.network.OkHttpClientProvider
import expo.modules.core.interfaces.ApplicationLifecycleListener
import expo.modules.core.interfaces.Package
import java.io.File
import okhttp3.Cache

private const val FOLDER = "http-cache"
private const val MOST_BYTES = 10L * 1024 * 1024

/** The replies that the network's own code keeps. Null until the app has begun. */
internal var replies: Cache? = null
  private set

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
          OkHttpClientProvider.setOkHttpClientFactory {
            OkHttpClientProvider.createClientBuilder().cache(shared).build()
          }
        }
      }
    )
}
