package app.tuvi.notifications

import org.json.JSONArray
import org.json.JSONObject

/** How a chat stands in the inbox. It may have been read on any device. */
internal data class Chat(val isRead: Boolean, val lastWords: String)

/** By the id of their bot or group. */
internal fun Account.loadChats(): Map<String, Chat> {
  val spaces = ask("spaces/list", "{}").first.getJSONArray("spaces").rows()
  val chats = spaces.flatMap { it.getJSONArray("bots").rows() + it.getJSONArray("groups").rows() }
  return chats.associate { it.getString("id") to chatOf(it) }
}

private fun chatOf(row: JSONObject) =
  Chat(isRead = !row.optBoolean("unread"), lastWords = row.text("preview").orEmpty())

private fun JSONArray.rows() = (0 until length()).map(::getJSONObject)
