package android.view

import android.app.Activity
import android.content.ClipData
import android.content.ClipDescription

class DragEvent(
  val action: Int,
  val clipData: ClipData,
  val clipDescription: ClipDescription?,
  val localState: Any? = null,
) {
  companion object {
    const val ACTION_DRAG_STARTED = 1
    const val ACTION_DROP = 3
  }
}

class DragAndDropPermissions {
  fun release() {}
}

open class View(val context: Activity? = null, val top: Int = 0) {
  var importantForAccessibility = 0
  var parent: ViewGroup? = null

  open fun addChildrenForAccessibility(found: ArrayList<View>) = Unit

  fun setWillNotDraw(value: Boolean) = Unit

  fun post(task: () -> Unit) = true.also { android.App.current.post(task) }

  open fun onDragEvent(event: DragEvent) = false

  companion object {
    const val IMPORTANT_FOR_ACCESSIBILITY_NO = 2
  }
}

class ViewTreeObserver {
  interface OnGlobalFocusChangeListener {
    fun onGlobalFocusChanged(before: View?, focused: View?)
  }
}

class ViewGroup(top: Int = 0, vararg views: View) : View(null, top) {
  val views = views.toMutableList()

  init {
    for (view in views) view.parent = this
  }

  fun getChildAt(index: Int) = views[index]

  /** From top to bottom, as all was laid out. */
  override fun addChildrenForAccessibility(found: ArrayList<View>) {
    for (view in views.sortedBy { it.top }) {
      if (view is ViewGroup) view.addChildrenForAccessibility(found) else found += view
    }
  }

  fun removeView(view: View) {
    views -= view
    view.parent = null
  }

  class LayoutParams(width: Int, height: Int) {
    companion object {
      const val MATCH_PARENT = -1
    }
  }
}

class Window {
  var flags = 0
    private set

  fun addFlags(added: Int) {
    flags = flags or added
  }

  fun clearFlags(cleared: Int) {
    flags = flags and cleared.inv()
  }
}

interface WindowManager {
  class LayoutParams {
    companion object {
      const val FLAG_SECURE = 0x2000
    }
  }
}
