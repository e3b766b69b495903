package app.tuvi.filedrop

import android.app.Activity
import android.net.Uri
import android.view.DragEvent
import expo.modules.kotlin.Promise
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import java.io.FileNotFoundException
import kotlinx.coroutines.launch

/**
 * Files of other apps: those that the user drags onto this one, and what shared ones are missing. And
 * those that other apps are to show.
 */
class TuviFileDropModule : Module() {
  private class Limits(val maxBytes: Long, val maxFiles: Int)

  /** Null while no chat takes files. */
  @Volatile private var limits: Limits? = null
  private var surface: DropSurface? = null
  private val sheet = ShareSheet()
  private val inbox by lazy {
    DropInbox(appContext.reactContext ?: throw Exceptions.ReactContextLost())
  }

  override fun definition() = ModuleDefinition {
    Name("TuviFileDrop")

    Events("onDropStarted", "onFilesDropped")

    Function("setDropTarget") { enabled: Boolean, maxBytes: Long, maxFiles: Int ->
      limits = if (enabled) Limits(maxBytes, maxFiles) else null
      appContext.mainQueue.launch { appContext.currentActivity?.let(::coverWithSurface) }
    }

    Function("release") { address: String -> inbox.release(Uri.parse(address)) }

    AsyncFunction("nameOf") { address: String -> inbox.nameOf(Uri.parse(address)) }

    Function<String?>("sharedTextFile") { sharedFile?.toString() }

    Function<String?>("sharedWords") { sharedWords }

    Function<Unit>("clearShared") {
      sharedFile = null
      sharedWords = null
    }

    AsyncFunction("share") { address: String, type: String, title: String?, closed: Promise ->
      val file = File(Uri.parse(address).path ?: throw FileNotFoundException(address))
      sheet.open(appContext.throwingActivity, file, type, title, closed)
    }

    OnActivityResult { _, (request) -> sheet.noteResult(request) }

    OnActivityEntersForeground { appContext.currentActivity?.let(::coverWithSurface) }

    OnDestroy { surface?.run { post { remove() } } }
  }

  /** Since the last time, the activity or all that it shows may have been replaced. */
  private fun coverWithSurface(activity: Activity) {
    if (surface?.context === activity && surface?.parent != null) return
    surface?.remove()
    surface = DropSurface(activity, { limits != null }, { event -> take(event, activity) })
  }

  /** Each drop that is announced is delivered afterwards, whatever became of its files. */
  private fun take(event: DragEvent, activity: Activity): Boolean {
    val allowed = limits ?: return false
    val dropped = (0 until event.clipData.itemCount).mapNotNull { event.clipData.getItemAt(it).uri }
    val files = dropped.filter(inbox::isForeign)
    if (files.isEmpty()) return false
    val access = activity.requestDragAndDropPermissions(event)
    sendEvent("onDropStarted")
    appContext.backgroundCoroutineScope.launch {
      val taken = files.take(allowed.maxFiles).map { inbox.take(it, allowed.maxBytes) }
      val skipped = files.drop(allowed.maxFiles).map { inbox.nameOf(it) }
      access?.release()
      sendEvent("onFilesDropped", mapOf("files" to taken, "skipped" to skipped))
    }
    return true
  }
}
