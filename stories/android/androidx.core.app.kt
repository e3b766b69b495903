package androidx.core.app

import android.App
import android.app.Notification
import android.app.NotificationManager
import android.app.PendingIntent
import android.content.Context
import android.os.Bundle
import phone.Notice

class NotificationChannelCompat(val id: String, val importance: Int) {
  class Builder(private val id: String, private val importance: Int) {
    fun setName(name: CharSequence) = this

    fun build() = NotificationChannelCompat(id, importance)
  }
}

class NotificationManagerCompat {
  private val phone = App.current.phone

  fun cancel(tag: String?, id: Int) = NotificationManager().cancel(tag, id)

  fun cancelAll() = phone.notices.values.toList().forEach { cancel(it.tag, it.id) }

  fun areNotificationsEnabled() =
    phone.api < 33 || "android.permission.POST_NOTIFICATIONS" in phone.allowed

  fun createNotificationChannel(channel: NotificationChannelCompat) {
    phone.channels.putIfAbsent(channel.id, channel.importance)
  }

  fun notify(id: Int, notification: Notification) = notify(null, id, notification)

  fun notify(tag: String?, id: Int, notification: Notification) =
    NotificationManager().post(tag, id, notification)

  companion object {
    const val IMPORTANCE_LOW = 2
    const val IMPORTANCE_DEFAULT = 3
    const val IMPORTANCE_HIGH = 4

    fun from(context: Context) = NotificationManagerCompat()
  }
}

object NotificationCompat {
  const val CATEGORY_CALL = "call"
  const val CATEGORY_STATUS = "status"
  const val VISIBILITY_PUBLIC = 1

  class Builder(context: Context, private val channel: String) {
    private var title: String? = null
    private var text: String? = null
    private var label: String? = null
    private var link: String? = null
    private var once = false
    private val extras = mutableMapOf<String, Any?>()
    private val actions = mutableMapOf<String, Any>()

    fun setSmallIcon(icon: Int) = this

    fun setContentTitle(value: CharSequence) = apply { title = value.toString() }

    fun setContentText(value: CharSequence) = apply { text = value.toString() }

    fun setSubText(value: CharSequence) = apply { label = value.toString() }

    fun setContentIntent(value: PendingIntent?) = apply { link = value?.intent?.data?.toString() }

    fun setVisibility(value: Int) = this

    fun setNumber(value: Int) = this

    fun setCategory(value: String) = this

    fun setOngoing(value: Boolean) = this

    fun setAutoCancel(value: Boolean) = this

    fun setUsesChronometer(value: Boolean) = this

    fun setOnlyAlertOnce(value: Boolean) = apply { once = value }

    fun addExtras(bundle: Bundle) = apply { extras += bundle.values }

    fun addAction(icon: Int, title: CharSequence, intent: PendingIntent) =
      apply { actions[title.toString()] = intent }

    fun clearActions() = apply { actions.clear() }

    fun build() =
      Notification(Notice(null, 0, channel, title, text, label, link, extras, actions), once)
  }
}
