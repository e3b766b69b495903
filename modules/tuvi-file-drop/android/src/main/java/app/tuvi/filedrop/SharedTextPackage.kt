package app.tuvi.filedrop

import android.app.Activity
import android.content.Context
import android.content.Intent
import android.net.Uri
import android.os.Bundle
import androidx.core.content.IntentCompat
import expo.modules.core.interfaces.Package
import expo.modules.core.interfaces.ReactActivityLifecycleListener

/** The address of a file that came without words. */
@Volatile
internal var sharedFile: Uri? = null

@Volatile
internal var sharedWords: String? = null

/** A new activity, say after the size of the display was changed, comes with the old intent. */
private var noted: Intent? = null

/**
 * Notes what the library that receives all shares leaves out: the words that come with files, and a
 * plain text file by itself, which it takes for words and finds none.
 */
class SharedTextPackage : Package {
  override fun createReactActivityLifecycleListeners(activityContext: Context) =
    listOf(
      object : ReactActivityLifecycleListener {
        override fun onCreate(activity: Activity, savedInstanceState: Bundle?) {
          activity.intent?.let(::note)
        }

        override fun onNewIntent(intent: Intent): Boolean {
          note(intent)
          return false
        }
      }
    )

  private fun note(intent: Intent) {
    if (intent === noted) return
    noted = intent
    val file = IntentCompat.getParcelableExtra(intent, Intent.EXTRA_STREAM, Uri::class.java)
    sharedWords = intent.getCharSequenceExtra(Intent.EXTRA_TEXT)?.toString()
    sharedFile = file.takeUnless { intent.hasExtra(Intent.EXTRA_TEXT) }
  }
}
