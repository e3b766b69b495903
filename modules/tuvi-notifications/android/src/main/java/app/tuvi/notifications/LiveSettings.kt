package app.tuvi.notifications

import android.content.Context
import expo.modules.kotlin.records.Field
import expo.modules.kotlin.records.Record

private const val STORE = "tuvi-notifications"

/** What the user wants to hear of while the app is closed. */
internal class LiveSettings(
  @Field val liveConnection: Boolean = false,
  @Field val messages: Boolean = true,
  @Field val scheduledTasks: Boolean = true,
  @Field val needsAttention: Boolean = true,
) : Record {
  val wantsNothing
    get() = !liveConnection && !messages && !scheduledTasks && !needsAttention

  fun wants(run: Run) =
    run.isWanted &&
      when {
        run.needsAttention -> needsAttention
        run.isScheduled -> scheduledTasks
        else -> messages
      }

  fun save(context: Context) {
    context
      .getSharedPreferences(STORE, Context.MODE_PRIVATE)
      .edit()
      .putBoolean("liveConnection", liveConnection)
      .putBoolean("messages", messages)
      .putBoolean("scheduledTasks", scheduledTasks)
      .putBoolean("needsAttention", needsAttention)
      .apply()
  }

  companion object {
    fun of(context: Context): LiveSettings {
      val store = context.getSharedPreferences(STORE, Context.MODE_PRIVATE)
      return LiveSettings(
        liveConnection = store.getBoolean("liveConnection", false),
        messages = store.getBoolean("messages", true),
        scheduledTasks = store.getBoolean("scheduledTasks", true),
        needsAttention = store.getBoolean("needsAttention", true),
      )
    }
  }
}
