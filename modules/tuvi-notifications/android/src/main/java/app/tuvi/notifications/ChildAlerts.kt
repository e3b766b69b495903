package app.tuvi.notifications

import android.content.Context
import org.json.JSONObject

private const val STORE = "tuvi-child-alerts"
private const val TOLD = "told"
private const val HAS_CHILDREN = "has-children"
private val PRESSING = setOf("self_harm", "stranger_contact", "grooming")

/** A parent should know of it at once. What a parent must not read never leaves the server. */
internal data class ChildAlert(val id: String, val childId: String)

internal fun Account.loadChildAlerts(): List<ChildAlert> {
  val rows = ask("kids/alerts/list", """{"unackedOnly":true}""").first.getJSONArray("items")
  return (0 until rows.length())
    .map(rows::getJSONObject)
    .filter(::isPressing)
    .map { ChildAlert(it.getString("id"), it.getString("profileId")) }
}

private fun isPressing(alert: JSONObject) =
  alert.getString("kind") == "crisis" || alert.optString("category") in PRESSING

/** Null where nobody can say that now. */
private fun Account.hasChildren(): Boolean? =
  try {
    ask("kids/summary", "{}").first.getJSONArray("profiles").length() > 0
  } catch (_: RefusedException) {
    false
  } catch (_: Exception) {
    null
  }

/** Finds each alert new once, also when the app was ended meanwhile. */
internal class ChildNews(context: Context) {
  private val store = context.getSharedPreferences(STORE, Context.MODE_PRIVATE)

  /** Most accounts never have a child. Once there was one, nobody asks again. */
  fun hasChildren(account: Account): Boolean? {
    if (store.getBoolean(HAS_CHILDREN, false)) return true
    val answer = account.hasChildren()
    if (answer == true) store.edit().putBoolean(HAS_CHILDREN, true).apply()
    return answer
  }

  fun among(alerts: List<ChildAlert>): List<ChildAlert> {
    val told = store.getStringSet(TOLD, null).orEmpty()
    val now = alerts.map { it.id }.toSet()
    if (now != told) store.edit().putStringSet(TOLD, now).apply()
    return alerts.filter { it.id !in told }
  }

  /** What is still unread will be news once more. */
  fun clear() = store.edit().clear().apply()
}
