package app.tuvi.notifications

/** Tells what is new since the last look. The first one finds no news: the user has just been in the app. */
internal class RunNews {
  private var known: Set<Pair<String, String>>? = null

  fun among(runs: List<Run>): List<Run> {
    val before = known
    known = runs.map { it.id to it.status }.toSet()
    if (before == null) return emptyList()
    return runs.filter { it.isNews && (it.id to it.status) !in before }
  }

  /** Whoever cancels a run knows of it. */
  private val Run.isNews
    get() = needsAttention || status == "completed" || status == "failed"
}
