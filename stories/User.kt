package stories

import phone.AppProcess
import phone.Phone
import phone.Server

const val MODULE = "app.tuvi.notifications.TuviNotificationsModule"

/** Somebody who is signed in, with the app open. */
class User(val phone: Phone = Phone(), val server: Server = Server()) {

  init {
    open()
  }

  fun open(space: String = "", token: String = "token") {
    phone.open()
    call("resume", server.url, token, space, "en")
  }

  fun call(function: String, vararg arguments: Any?): Any? =
    phone.app!!.call(MODULE, function, *arguments).also { phone.settle() }

  fun leaveWith(run: Server.Run, space: String = "") {
    server.spaces.getOrPut(space) { mutableListOf() } += run
    phone.leave()
  }

  /** Names and labels, in the order in which they came. */
  val heard
    get() = phone.heard.filter { it.channel != "tuvi-live" }.map { "${it.title}: ${it.label}" }

  val settings =
    mapOf(
      "liveConnection" to false,
      "messages" to true,
      "scheduledTasks" to true,
      "needsAttention" to true,
    )

  fun set(vararg changes: Pair<String, Boolean>) =
    call("setSettings", settings + changes, server.url, "token", "", "en")
}
