package phone

import com.sun.net.httpserver.HttpServer
import java.net.InetSocketAddress
import java.time.Duration
import java.time.OffsetDateTime
import java.time.ZoneOffset
import java.util.concurrent.Executors

/** Answers `runs/list` for each space, as the service does. */
class Server {
  class Run(
    val id: String,
    status: String,
    val trigger: String = "user",
    val bot: String = "Nora",
    val group: String? = null,
    val wanted: Boolean = true,
    val thread: String = "thread-$bot",
  ) {
    var changedAt = clock()
    var status = status
      set(value) {
        field = value
        changedAt = clock()
      }
  }

  /** What happens while a request is on its way. */
  var meanwhile = {}

  val spaces = mutableMapOf<String, MutableList<Run>>()
  val runs
    get() = spaces.getOrPut("") { mutableListOf() }

  /** Token and headers of each request. */
  val asked = mutableListOf<Map<String, String>>()
  var tokens = mutableSetOf("token")
  val gone = mutableSetOf<String>()
  /** In which it writes its times. */
  var zone = ZoneOffset.UTC
  /** Gives status and text instead of the true answer. */
  var fault: (() -> Pair<Int, String>)? = null

  /** The kinds of the alerts about each child that its parent hasn't read. */
  val children = mutableMapOf<String, List<String>>()

  private fun kids(path: String): String {
    val alerts =
      children.flatMap { (child, kinds) ->
        kinds.map { """{"id":"$child $it","profileId":"$child","kind":"$it","category":null}""" }
      }
    return if (path.endsWith("alerts/list")) """{"json":{"items":$alerts}}"""
    else """{"json":{"profiles":${children.keys.map { "{}" }}}}"""
  }

  private val http =
    HttpServer.create(InetSocketAddress("127.0.0.1", 0), 0).apply {
      executor = Executors.newCachedThreadPool { Thread(it).apply { isDaemon = true } }
      createContext("/rpc/runs/list") { exchange ->
        val body = exchange.requestBody.reader().readText()
        val headers =
          exchange.requestHeaders.entries.associate { it.key.lowercase() to it.value[0] }
        synchronized(asked) { asked += headers }
        meanwhile()
        val token = headers["authorization"]?.removePrefix("Bearer ")
        val isKnown = token in tokens && headers["x-tuvi-space-id"] !in gone
        val (status, text) =
          fault?.invoke()
            ?: if (isKnown) 200 to answer(headers, "active" in body) else 401 to """{"json":{"code":"UNAUTHORIZED"}}"""
        exchange.sendResponseHeaders(status, 0)
        exchange.responseBody.use { it.write(text.toByteArray()) }
      }
      createContext("/rpc/kids/") { exchange ->
        val token = exchange.requestHeaders.getFirst("authorization").removePrefix("Bearer ")
        exchange.sendResponseHeaders(if (token in tokens) 200 else 401, 0)
        exchange.responseBody.use { it.write(kids(exchange.requestURI.path).toByteArray()) }
      }
      start()
    }

  val address: InetSocketAddress = http.address
  val url = "http://127.0.0.1:${address.port}"

  private fun answer(headers: Map<String, String>, active: Boolean): String {
    val ended = setOf("completed", "failed", "cancelled")
    val runs = spaces[headers["x-tuvi-space-id"].orEmpty()].orEmpty()
    val rows = runs.filter { (it.status in ended) != active }
    return rows.joinToString(",", """{"json":{"runs":[""", "]}}") { row ->
      """{
        "runId":"${row.id}","status":"${row.status}","trigger":"${row.trigger}",
        "notificationsEnabled":${row.wanted},"botId":"bot-${row.bot}","botName":"${row.bot}",
        "groupId":${quoted(row.group)},"groupName":${quoted(row.group)},
        "threadId":"${row.thread}","promptSnippet":"Do it","agentMessage":null,
        "updatedAt":"${OffsetDateTime.now(zone).minus(Duration.ofMillis(clock() - row.changedAt))}"
      }"""
    }
  }

  private fun quoted(text: String?) = text?.let { "\"$it\"" }
}
