package app.tuvi.filedrop

import android.app.Activity
import android.content.ClipData
import android.content.Context
import android.content.Intent
import android.net.Uri
import androidx.core.content.FileProvider
import expo.modules.kotlin.Promise
import java.io.File

private const val REQUEST = 0x7017

/**
 * The system's sheet for a file. By itself it lists those who take a file to pass it on or to keep
 * it, and so a document could never be read.
 */
internal class ShareSheet {
  private var closed: Promise? = null

  /** Whoever asks twice before the sheet is there means one sheet. */
  fun open(activity: Activity, file: File, type: String, title: String?, closed: Promise) {
    if (this.closed != null) return closed.resolve(null)
    activity.startActivityForResult(sheetFor(activity, file, type, title), REQUEST)
    this.closed = closed
  }

  fun noteResult(request: Int) {
    if (request != REQUEST) return
    closed?.resolve(null)
    closed = null
  }

  private fun sheetFor(context: Context, file: File, type: String, title: String?): Intent {
    val provider = "${context.packageName}.SharingFileProvider"
    val address = FileProvider.getUriForFile(context, provider, file)
    val send = lending(Intent(Intent.ACTION_SEND), address).setType(type)
    send.putExtra(Intent.EXTRA_STREAM, address)
    val view = lending(Intent(Intent.ACTION_VIEW), address).setDataAndType(address, type)
    return Intent.createChooser(send, title).putExtra(Intent.EXTRA_ALTERNATE_INTENTS, arrayOf(view))
  }

  private fun lending(intent: Intent, address: Uri): Intent {
    intent.clipData = ClipData.newRawUri(null, address)
    return intent.addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION)
  }
}
