package android.app

import android.App
import android.ForbiddenStart
import android.content.Context
import android.content.Intent
import android.os.IBinder
import android.service.notification.StatusBarNotification
import android.view.DragAndDropPermissions
import android.view.DragEvent
import android.view.View
import android.view.ViewGroup
import android.view.Window
import phone.Manifest
import phone.Notice

class Notification(val notice: Notice, val onlyAlertsOnce: Boolean) {
  val extras
    get() = Extras(notice.extras)
}

class Extras(private val members: Map<String, Any?>) {
  fun getString(name: String) = members[name] as String?
}

class PendingIntent private constructor(val intent: Intent, val isService: Boolean) {
  companion object {
    const val FLAG_IMMUTABLE = 1 shl 26
    const val FLAG_UPDATE_CURRENT = 1 shl 27

    fun getActivity(context: Context, code: Int, intent: Intent, flags: Int) =
      of(intent, flags, false)

    fun getService(context: Context, code: Int, intent: Intent, flags: Int) =
      of(intent, flags, true)

    private fun of(intent: Intent, flags: Int, isService: Boolean): PendingIntent {
      val isClear = flags and FLAG_IMMUTABLE != 0
      if (App.current.phone.api >= 31 && !isClear) {
        throw IllegalArgumentException("FLAG_IMMUTABLE or FLAG_MUTABLE")
      }
      return PendingIntent(intent, isService)
    }
  }
}

class NotificationManager {
  private val phone = App.current.phone
  val activeNotifications
    get() = phone.notices.values.map { StatusBarNotification(it.tag, it.id, Notification(it, false)) }.toTypedArray()

  fun cancel(tag: String?, id: Int) {
    if (id !in phone.serviceNotices) phone.notices.remove(tag to id)
  }

  fun canPostPromotedNotifications() = true

  fun post(tag: String?, id: Int, notification: Notification) {
    // What a process that has ended still does, nobody sees.
    if (!App.current.isAlive) return
    val notice = notification.notice.copy(tag = tag, id = id)
    if (notice.channel !in phone.channels) error("No channel ${notice.channel}")
    if (phone.api >= 33 && "android.permission.POST_NOTIFICATIONS" !in phone.allowed) return
    val key = tag to id
    if (key !in phone.notices && phone.notices.size >= MOST_NOTICES) return
    if (key !in phone.notices || !notification.onlyAlertsOnce) phone.heard += notice
    phone.notices[key] = notice
  }

  private companion object {
    const val MOST_NOTICES = 50
  }
}

object ActivityManager {
  class RunningAppProcessInfo {
    var importance = 0

    companion object {
      const val IMPORTANCE_FOREGROUND = 100
      const val IMPORTANCE_FOREGROUND_SERVICE = 125
      const val IMPORTANCE_CACHED = 400
    }
  }

  fun getMyMemoryState(info: RunningAppProcessInfo) {
    val phone = App.current.phone
    info.importance =
      when {
        phone.isInFront -> RunningAppProcessInfo.IMPORTANCE_FOREGROUND
        phone.foreground.isNotEmpty() -> RunningAppProcessInfo.IMPORTANCE_FOREGROUND_SERVICE
        else -> RunningAppProcessInfo.IMPORTANCE_CACHED
      }
  }
}

class Activity : Context() {
  val content = ViewGroup()
  val window = Window()
  val intent: Intent? = null

  fun startActivityForResult(intent: Intent, request: Int) = app.openSheet(intent, request)

  fun addContentView(view: View, size: ViewGroup.LayoutParams) {
    content.views += view
    view.parent = content
  }

  fun requestDragAndDropPermissions(event: DragEvent): DragAndDropPermissions? =
    DragAndDropPermissions()
}

abstract class Service : Context() {
  val application
    get() = App.current

  var mayBeShown = false
  var startsSeen = 0
  var shownAs: Int? = null

  open fun onCreate() {}

  abstract fun onBind(intent: Intent?): IBinder?

  open fun onStartCommand(intent: Intent?, flags: Int, startId: Int) = START_NOT_STICKY

  open fun onTaskRemoved(rootIntent: Intent?) {}

  open fun onTimeout(startId: Int, fgsType: Int) {}

  open fun onDestroy() {}

  fun startForeground(id: Int, notification: Notification) {
    val phone = App.current.phone
    val name = javaClass.name
    val type = Manifest.service(name)?.getAttribute("android:foregroundServiceType").orEmpty()
    if (phone.api >= 31 && !mayBeShown && name !in phone.foreground) {
      throw ForbiddenStart("startForeground() not allowed for $name")
    }
    val permission =
      "android.permission.FOREGROUND_SERVICE_" + type.replace("dataSync", "DATA_SYNC").uppercase()
    val wanted = setOfNotNull(
      "android.permission.FOREGROUND_SERVICE",
      permission.takeIf { phone.api >= 34 },
    )
    if (!Manifest.permissions.containsAll(wanted)) throw SecurityException("$name needs $wanted")
    if (type == "microphone" && phone.api >= 34 && name !in phone.foreground) {
      val isAllowed = "android.permission.RECORD_AUDIO" in phone.allowed
      if (!isAllowed || !app.mayStart(5_000)) throw SecurityException("No microphone for $name")
    }
    if (name !in phone.foreground) phone.foreground[name] = type to phone.now
    phone.serviceNotices += id
    shownAs = id
    NotificationManager().post(null, id, notification)
  }

  fun stopSelf() {
    val self = this
    App.current.post { App.current.stop(self) }
  }

  fun stopSelfResult(startId: Int): Boolean {
    if (startId != startsSeen) return false
    stopSelf()
    return true
  }

  companion object {
    const val START_NOT_STICKY = 2
  }
}
