package app.tuvi.filedrop

import android.annotation.SuppressLint
import android.app.Activity
import android.content.ClipDescription
import android.view.DragEvent
import android.view.View
import android.view.ViewGroup

private val WORDS =
  setOf(
    ClipDescription.MIMETYPE_TEXT_PLAIN,
    ClipDescription.MIMETYPE_TEXT_HTML,
    ClipDescription.MIMETYPE_TEXT_INTENT,
  )

/**
 * Lies unseen over the whole app, lets all touches through and catches files. A text field below it
 * would write their addresses into the message. Words fall through to that field.
 */
@SuppressLint("ViewConstructor")
internal class DropSurface(
  activity: Activity,
  private val isOpen: () -> Boolean,
  private val take: (DragEvent) -> Boolean,
) : View(activity) {
  init {
    importantForAccessibility = IMPORTANT_FOR_ACCESSIBILITY_NO
    setWillNotDraw(true)
    val whole = ViewGroup.LayoutParams.MATCH_PARENT
    activity.addContentView(this, ViewGroup.LayoutParams(whole, whole))
  }

  fun remove() {
    (parent as? ViewGroup)?.removeView(this)
  }

  override fun onDragEvent(event: DragEvent): Boolean =
    when (event.action) {
      DragEvent.ACTION_DRAG_STARTED -> isOpen() && bringsFiles(event)
      DragEvent.ACTION_DROP -> take(event)
      else -> true
    }

  /** What is dragged within the app itself has a state. */
  private fun bringsFiles(event: DragEvent): Boolean {
    val description = event.clipDescription ?: return false
    val types = (0 until description.mimeTypeCount).map(description::getMimeType)
    return event.localState == null && types.any { it !in WORDS }
  }
}
