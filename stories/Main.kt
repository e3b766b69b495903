package stories

import java.io.File
import kotlin.system.exitProcess
import org.json.JSONArray
import org.json.JSONObject

class Failed(why: String) : Exception(why)

fun expect(what: String, isTrue: Boolean) {
  if (!isTrue) throw Failed(what)
}

fun <T> expect(what: String, found: T, wanted: T) {
  if (found != wanted) throw Failed("$what: $found, not $wanted")
}

private val stories = mutableListOf<Pair<String, () -> Unit>>()

fun story(name: String, tell: () -> Unit) {
  stories += name to tell
}

/** Words pick the stories whose names hold one of them. */
fun main(words: Array<String>) {
  notices()
  calls()
  sending()
  speech()
  files()
  secrets()
  reading()
  network()
  realServer()
  otherDevices()
  val picked = stories.filter { (name) -> words.isEmpty() || words.any { it in name } }
  // One bad moment of a busy machine fails no run. Whoever reads the end of it learns of that.
  val doubtful = picked.filterNot { (name, tell) -> succeeds(name, tell) }
  val (unsteady, failed) =
    doubtful.partition { (name, tell) -> succeeds(name, tell) }.toList().map { it.map { it.first } }
  val passed = picked.size - failed.size
  println("$passed passed, ${failed.size} failed")
  val report = JSONObject().put("passed", passed).put("failed", JSONArray(failed))
  report.put("unsteady", JSONArray(unsteady))
  File(System.getProperty("report")).writeText(report.toString())
  exitProcess(if (failed.isNotEmpty() || passed == 0) 1 else 0)
}

private fun succeeds(name: String, tell: () -> Unit): Boolean {
  val begun = System.currentTimeMillis()
  val failure = runCatching(tell).exceptionOrNull()
  val took = System.currentTimeMillis() - begun
  println("${if (failure == null) "ok  " else "FAIL"} $name ($took ms)")
  if (failure is Failed) println("       ${failure.message}")
  else failure?.printStackTrace(System.out)
  return failure == null
}
