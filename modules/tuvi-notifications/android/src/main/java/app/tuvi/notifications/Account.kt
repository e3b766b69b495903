package app.tuvi.notifications

import java.io.IOException
import java.net.HttpURLConnection
import java.net.URL
import org.json.JSONObject

private const val DEADLINE_MS = 15_000

/** Where the user is signed in. Its token opens the whole account, so only `Vault` keeps it. */
internal data class Account(
  val server: String,
  val token: String,
  val spaceId: String,
  val locale: String,
  /** Those that the user's own server wants. */
  val headers: Map<String, String>,
)

/** The server has understood, and says no. */
internal open class RefusedException(status: Int) : IOException("The server answered $status")

internal class SignedOutException : RefusedException(HttpURLConnection.HTTP_UNAUTHORIZED)

/** What the server answers, and the time by its own clock. Fails when it can't be reached. */
internal fun Account.ask(
  procedure: String,
  input: String,
  spaceId: String = "",
): Pair<JSONObject, Long> {
  val connection = URL("$server/rpc/$procedure").openConnection() as HttpURLConnection
  try {
    connection.requestMethod = "POST"
    connection.connectTimeout = DEADLINE_MS
    connection.readTimeout = DEADLINE_MS
    // Another address must not get the token.
    connection.instanceFollowRedirects = false
    headers.forEach(connection::setRequestProperty)
    connection.setRequestProperty("content-type", "application/json")
    connection.setRequestProperty("origin", "tuvi://")
    connection.setRequestProperty("authorization", "Bearer $token")
    connection.setRequestProperty("x-tuvi-locale", locale)
    if (spaceId.isNotEmpty()) connection.setRequestProperty("x-tuvi-space-id", spaceId)
    connection.doOutput = true
    connection.outputStream.use { it.write("""{"json":$input}""".toByteArray()) }
    val status = connection.responseCode
    if (status != HttpURLConnection.HTTP_OK) throw connection.failure(status)
    val reply = JSONObject(connection.inputStream.use { it.reader().readText() })
    val now = connection.date.takeIf { it > 0 } ?: System.currentTimeMillis()
    return reply.getJSONObject("json") to now
  } finally {
    connection.disconnect()
  }
}

private fun HttpURLConnection.failure(status: Int): IOException =
  when {
    !isAnsweredByService() || status >= 500 && status != HttpURLConnection.HTTP_NOT_IMPLEMENTED ->
      IOException("The server answered $status")
    status == HttpURLConnection.HTTP_UNAUTHORIZED -> SignedOutException()
    else -> RefusedException(status)
  }

/** A router that has the server's address answers so, too, with a page of its own. */
private fun HttpURLConnection.isAnsweredByService(): Boolean {
  val page = errorStream?.use { it.reader().readText() }.orEmpty()
  val refusal = runCatching { JSONObject(page).getJSONObject("json") }.getOrNull()
  return refusal != null && (refusal.has("code") || refusal.has("message"))
}
