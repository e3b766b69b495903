package app.tuvi.notifications

import java.text.SimpleDateFormat
import java.util.Locale
import org.json.JSONObject

/** A piece of work of a bot. */
internal data class Run(
  val id: String,
  val status: String,
  val isScheduled: Boolean,
  /** Whether the user wants to hear of it at all. */
  val isWanted: Boolean,
  val botId: String,
  val groupId: String?,
  val threadId: String,
  val chatName: String,
  val subject: String,
  val spaceId: String,
  /** How long ago it changed, by the server's own clock. */
  val ageMs: Long,
) {
  val state
    get() = "$id $status"

  val chatId
    get() = groupId ?: botId

  val needsAttention
    get() = needsUser(status)

  /** False also while it waits for the user, since nothing happens meanwhile. */
  val isAtWork
    get() = status == "queued" || status == "leased" || status == "running"
}

internal fun needsUser(status: String) = status == "waiting_input" || status == "waiting_takeover"

/** What goes on, and what has ended within the last day. Fails when the server can't be reached. */
internal fun Account.loadRuns(spaceId: String): List<Run> =
  listOf("active", "recent").flatMap { loadRuns(spaceId, it) }

internal fun Account.isSignedIn(): Boolean =
  runCatching { loadRuns("", "active") }.exceptionOrNull() !is SignedOutException

private fun Account.loadRuns(spaceId: String, filter: String): List<Run> {
  val (reply, now) = ask("runs/list", """{"filter":"$filter"}""", spaceId)
  val rows = reply.getJSONArray("runs")
  return (0 until rows.length()).map { runOf(rows.getJSONObject(it), spaceId, now) }
}

private fun runOf(row: JSONObject, spaceId: String, now: Long) =
  Run(
    id = row.getString("runId"),
    status = row.getString("status"),
    isScheduled = row.getString("trigger") == "routine",
    isWanted = row.getBoolean("notificationsEnabled"),
    botId = row.getString("botId"),
    groupId = row.text("groupId"),
    threadId = row.getString("threadId"),
    chatName = row.text("groupName") ?: row.getString("botName"),
    subject = row.getString("promptSnippet"),
    spaceId = spaceId,
    ageMs = now - timeOf(row.getString("updatedAt")),
  )

private val DATE = Regex("""(.{19})(\.\d+)?(.+)""")

/** Android 7 has no newer way, and this one knows no parts of a second but thousandths. */
private fun timeOf(date: String): Long {
  val (seconds, part, zone) = DATE.matchEntire(date)!!.destructured
  val time = SimpleDateFormat("yyyy-MM-dd'T'HH:mm:ssXXX", Locale.ROOT).parse(seconds + zone)!!.time
  return time + ("0$part".toDouble() * 1000).toLong()
}

internal fun JSONObject.text(name: String) = if (isNull(name)) null else getString(name)
