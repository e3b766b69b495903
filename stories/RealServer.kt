package stories

import java.net.HttpURLConnection
import java.net.URI
import java.net.URLDecoder
import org.json.JSONObject
import phone.Phone

private val address = System.getProperty("server")

/** Somebody with the demo's bots, who writes to them from another device. */
internal class Writer {
  val token: String

  init {
    val email = "demo+${System.nanoTime()}@tuvi.test"
    val body = mapOf("email" to email, "password" to "tuvi-demo-1", "name" to "Ana")
    val answer = post("/api/auth/sign-up/email", JSONObject(body), "")
    // A plus is one, and no space.
    val sealed = answer.getHeaderField("set-auth-token").replace("+", "%2B")
    token = URLDecoder.decode(sealed, "UTF-8")
  }

  fun call(procedure: String, vararg input: Pair<String, String>): JSONObject {
    val body = JSONObject().put("json", JSONObject(mapOf(*input)))
    val answer = post("/rpc/$procedure", body, token).inputStream.reader().readText()
    return JSONObject(answer).getJSONObject("json")
  }

  fun signOut() = post("/api/auth/sign-out", JSONObject(), token).responseCode

  private fun post(path: String, body: JSONObject, token: String) =
    (URI("$address$path").toURL().openConnection() as HttpURLConnection).apply {
      setRequestProperty("content-type", "application/json")
      setRequestProperty("origin", "tuvi://")
      setRequestProperty("authorization", "Bearer $token")
      doOutput = true
      outputStream.use { it.write(body.toString().toByteArray()) }
    }
}

fun realServer() {
  story("bots of the project's own server ask and answer while the app has ended") {
    val writer = Writer()
    val space = writer.call("spaces/list").getJSONArray("spaces").getJSONObject(0)
    val phone = Phone()
    phone.open().call(MODULE, "resume", address, writer.token, space.getString("id"), "de")
    phone.settle()
    val bots = space.getJSONArray("bots")
    val free =
      (0 until bots.length()).map(bots::getJSONObject).filter {
        it.optString("status") != "waiting_input"
      }
    phone.leave()
    for ((text, bot) in listOf("hello", "ask", "approve").zip(free)) {
      writer.call("threads/send", "botId" to bot.getString("id"), "text" to text)
    }
    phone.endProcess()
    // The bots live by the true clock.
    val end = System.currentTimeMillis() + 30_000
    while (phone.heard.size < 4 && System.currentTimeMillis() < end) {
      Thread.sleep(100)
      phone.pass(minutes = 15)
    }
    val (children, others) = phone.heard.partition { it.channel == "tuvi-children" }
    expect("children", children.map { it.title }, listOf("Crianças"))
    val labels = others.map { it.label }.sortedBy { it }
    expect("heard", labels, listOf("Braucht eine Antwort", "Braucht eine Antwort", "Fertig"))
    expect("crashes", phone.crashes, listOf())
    writer.signOut()
    phone.pass(minutes = 16)
    expect("jobs after signing out elsewhere", phone.jobs.size, 0)
  }
}
