package app.tuvi.notifications

import android.content.Context

private const val STORE = "tuvi-run-news"

/**
 * Tells what is new in a space since the last look, also when the app was ended meanwhile. The
 * first look finds no news: the user has just been in the app.
 */
internal class RunNews(context: Context) {
  private val store = context.getSharedPreferences(STORE, Context.MODE_PRIVATE)

  /** All in which the user has been. Without a name, the server takes one of them. */
  fun spaces(selected: String): List<String> =
    (store.all.keys + selected).filter { it.isNotEmpty() }.ifEmpty { listOf("") }

  /** Each of them is new once. */
  fun among(runs: List<Run>, spaceId: String): List<Run> {
    val news = peek(runs, spaceId)
    val now = runs.map { it.state }.toSet()
    if (now != store.getStringSet(spaceId, null)) store.edit().putStringSet(spaceId, now).apply()
    return news
  }

  fun peek(runs: List<Run>, spaceId: String): List<Run> {
    val before = store.getStringSet(spaceId, null) ?: return emptyList()
    return runs.filter { it.isNews && it.state !in before }
  }

  /** What still waits for the user will be news once more. */
  fun forgetWaiting() {
    val edit = store.edit()
    for (spaceId in store.all.keys) {
      val known = store.getStringSet(spaceId, null).orEmpty()
      edit.putStringSet(spaceId, known.filterNot { needsUser(it.substringAfter(' ')) }.toSet())
    }
    edit.apply()
  }

  fun forget(spaceId: String) = store.edit().remove(spaceId).apply()

  fun clear() = store.edit().clear().apply()

  /** Whoever cancels a run knows of it. */
  private val Run.isNews
    get() = needsAttention || status == "completed" || status == "failed"
}
