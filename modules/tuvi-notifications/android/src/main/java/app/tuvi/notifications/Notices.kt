package app.tuvi.notifications

import android.app.Notification
import android.app.NotificationManager
import android.app.PendingIntent
import android.content.Context
import android.content.Intent
import android.content.pm.PackageManager
import android.content.res.Configuration
import android.net.Uri
import android.os.Bundle
import android.service.notification.StatusBarNotification
import androidx.core.app.NotificationChannelCompat
import androidx.core.app.NotificationCompat
import androidx.core.app.NotificationManagerCompat
import java.util.Locale

private const val ICON = "expo.modules.notifications.default_notification_icon"
/** One for each chat. */
private const val NEWS_ID = 0x7012
/** One for each child. */
private const val CHILD_ID = 0x7016
/** The system shows 50 of an app and no more. The last places are for what needs the user. */
private const val MOST_NEWS = 40
private const val FAILED = "failed"
private const val PROMOTED = "android.requestPromotedOngoing"

/** The app's language may be another than the phone's. */
internal fun Context.textsIn(locale: String): Context =
  Configuration(resources.configuration)
    .apply { setLocale(Locale.forLanguageTag(locale)) }
    .let(::createConfigurationContext)

/** How the bots' work looks in the list of notifications, in the language of the app. */
internal class Notices(private val context: Context, locale: String) {
  private val manager = NotificationManagerCompat.from(context)
  private val texts = context.textsIn(locale)

  /** What goes on, with the latest first. */
  fun status(atWork: List<Run>): Notification {
    val latest = atWork.firstOrNull()
    return builder("tuvi-live", R.string.tuvi_live, NotificationManagerCompat.IMPORTANCE_LOW, latest)
      .setContentTitle(latest?.chatName ?: texts.getString(R.string.tuvi_live))
      .setNumber(atWork.size)
      .setCategory(NotificationCompat.CATEGORY_STATUS)
      .setOngoing(true)
      .setOnlyAlertOnce(true)
      .addExtras(Bundle().apply { putBoolean(PROMOTED, true) })
      .build()
  }

  fun tell(run: Run, chat: Chat?) {
    if (!run.needsAttention && shown(context).size >= MOST_NEWS) return
    val normal = NotificationManagerCompat.IMPORTANCE_DEFAULT
    val high = NotificationManagerCompat.IMPORTANCE_HIGH
    val notice =
      when {
        run.needsAttention -> builder("tuvi-attention", R.string.tuvi_needs_attention, high, run)
        run.isScheduled -> builder("tuvi-scheduled", R.string.tuvi_scheduled_tasks, normal, run)
        else -> builder("tuvi-messages", R.string.tuvi_messages, normal, run)
      }
    // The user knows what they have asked for, but not what the bot has said to that.
    val words = chat?.lastWords.orEmpty()
    if (run.status != FAILED && words.isNotBlank()) notice.setContentText(words)
    manager.notify(run.threadId, NEWS_ID, notice.setAutoCancel(true).build())
  }

  /** What was read on another device goes, but for failures, and for what still waits for the user. */
  fun removeRead(chats: Map<String, Chat>, runs: List<Run>, spaceId: String) {
    val waiting = runs.filter { it.needsAttention }.map { it.threadId }
    for (notice in shown(context).filter { it.id == NEWS_ID && it.tag !in waiting }) {
      val about = notice.notification.extras
      val chat = chats[about.getString("tuvi.groupId") ?: about.getString("tuvi.botId")]
      val isOfSpace = about.getString("tuvi.spaceId") == spaceId
      val mayGo = isOfSpace && about.getString("tuvi.status") != FAILED
      if (mayGo && chat?.isRead == true) manager.cancel(notice.tag, notice.id)
    }
  }

  /** Whoever sees the phone learns nothing but that there is something to read. */
  fun tellOfChild(childId: String) {
    val link = Uri.parse("tuvi://kids-profile?tab=alerts").buildUpon()
    val high = NotificationManagerCompat.IMPORTANCE_HIGH
    val notice =
      builder("tuvi-children", R.string.tuvi_children, high, null)
        .setContentTitle(texts.getString(R.string.tuvi_children))
        .setContentText(texts.getString(R.string.tuvi_child_alert))
        .setContentIntent(opening(link.appendQueryParameter("id", childId).build()))
        .setAutoCancel(true)
    manager.notify(childId, CHILD_ID, notice.build())
  }

  /** The others have been read. */
  fun keepChildren(childIds: Set<String>) {
    for (notice in shown(context)) {
      if (notice.id == CHILD_ID && notice.tag !in childIds) manager.cancel(notice.tag, notice.id)
    }
  }

  private fun builder(channel: String, name: Int, importance: Int, run: Run?) =
    NotificationCompat.Builder(context, channelOf(channel, name, importance))
      .setSmallIcon(icon())
      .apply {
        if (run == null) return@apply
        setContentTitle(run.chatName)
        setContentText(run.subject)
        setSubText(texts.getString(labelOf(run)))
        setContentIntent(opening(chatOf(run)))
        // By these the app finds the notices of a chat that the user has read.
        addExtras(
          Bundle().apply {
            putString("tuvi.threadId", run.threadId)
            putString("tuvi.botId", run.botId)
            putString("tuvi.groupId", run.groupId)
            putString("tuvi.spaceId", run.spaceId)
            putString("tuvi.status", run.status)
          }
        )
      }

  private fun channelOf(id: String, name: Int, importance: Int): String {
    val channel = NotificationChannelCompat.Builder(id, importance).setName(texts.getString(name))
    manager.createNotificationChannel(channel.build())
    return id
  }

  private fun labelOf(run: Run) =
    when (run.status) {
      "waiting_input" -> R.string.tuvi_needs_input
      "waiting_takeover" -> R.string.tuvi_needs_takeover
      "completed" -> R.string.tuvi_done
      "failed" -> R.string.tuvi_failed
      else -> R.string.tuvi_running
    }

  /** A link that the app takes to its chat. */
  private fun chatOf(run: Run): Uri {
    val chat = if (run.groupId == null) "thread" else "group-thread"
    return Uri.parse("tuvi://$chat")
      .buildUpon()
      .appendQueryParameter("threadId", run.threadId)
      .appendQueryParameter("name", run.chatName)
      .apply {
        if (run.groupId == null) appendQueryParameter("botId", run.botId)
        else appendQueryParameter("groupId", run.groupId)
        if (run.spaceId.isNotEmpty()) appendQueryParameter("spaceId", run.spaceId)
      }
      .build()
  }

  private fun opening(link: Uri): PendingIntent {
    val intent = Intent(Intent.ACTION_VIEW, link).setPackage(context.packageName)
    return PendingIntent.getActivity(context, 0, intent, PendingIntent.FLAG_IMMUTABLE)
  }

  /** The one that the app has for all its notifications. */
  private fun icon(): Int {
    val app =
      context.packageManager.getApplicationInfo(context.packageName, PackageManager.GET_META_DATA)
    val own = app.metaData?.getInt(ICON) ?: 0
    return if (own == 0) android.R.drawable.stat_notify_chat else own
  }

  companion object {
    fun hasNews(context: Context) = shown(context).any { it.id == NEWS_ID }

    fun removeNews(context: Context) {
      val manager = NotificationManagerCompat.from(context)
      for (notice in shown(context)) {
        if (notice.id == NEWS_ID || notice.id == CHILD_ID) manager.cancel(notice.tag, notice.id)
      }
    }

    fun removeAll(context: Context) = NotificationManagerCompat.from(context).cancelAll()

    private fun shown(context: Context): Array<StatusBarNotification> {
      val manager = context.getSystemService(Context.NOTIFICATION_SERVICE) as NotificationManager
      return manager.activeNotifications
    }
  }
}
