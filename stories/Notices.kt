package stories

import phone.Phone
import phone.Server

fun notices() {
  story("an answer that comes after one has left is told once") {
    val user = User()
    val run = Server.Run("1", "running")
    user.leaveWith(run)
    user.phone.pass(minutes = 3)
    run.status = "completed"
    user.phone.pass(hours = 2)
    expect("heard", user.heard, listOf("Nora: Done"))
    expect("crashes", user.phone.crashes, listOf())
  }

  story("garbage instead of answers") {
    val rows = listOf("""{"runId":1}""", "null").map { """{"json":{"runs":[$it]}}""" }
    val garbage = listOf("", "{}", "[]", "<html>") + rows
    for (text in garbage) {
      val user = User()
      val run = Server.Run("1", "running")
      user.leaveWith(run)
      user.server.fault = { 200 to text }
      user.phone.pass(minutes = 20)
      user.server.fault = null
      run.status = "completed"
      user.phone.pass(minutes = 30)
      expect("heard after $text", user.heard, listOf("Nora: Done"))
      expect("crashes", user.phone.crashes, listOf())
    }
  }

  story("the session was ended elsewhere") {
    val user = User()
    user.leaveWith(Server.Run("1", "running"))
    user.server.tokens.clear()
    user.phone.pass(minutes = 30)
    val asked = user.server.asked.size
    user.phone.pass(hours = 24)
    expect("asked afterwards", user.server.asked.size, asked)
    expect("jobs", user.phone.jobs.size, 0)
  }

  story("another person signs in") {
    val user = User()
    user.server.runs += Server.Run("1", "running")
    user.call("stop", true)
    user.server.tokens = mutableSetOf("other")
    user.server.spaces.clear()
    user.server.runs += Server.Run("9", "completed", bot = "Milo")
    user.open(token = "other")
    user.phone.leave()
    user.phone.pass(hours = 1)
    expect("heard", user.heard, listOf())
    expect("tokens", user.server.asked.map { it["authorization"] }.toSet().size, 2)
  }

  story("another person signs in while the server still answers for the first") {
    val user = User()
    val run = Server.Run("1", "running")
    user.leaveWith(run)
    run.status = "waiting_input"
    user.server.meanwhile = {
      user.server.meanwhile = {}
      user.phone.app!!.call(MODULE, "stop", true)
      user.server.tokens += "other"
      user.phone.app!!.call(MODULE, "resume", user.server.url, "other", "theirs", "en")
    }
    user.phone.pass(hours = 1)
    expect("heard", user.heard, listOf())
    expect("followed", user.server.asked.last()["authorization"], "Bearer other")
  }

  story("notices are switched off") {
    val user = User()
    user.set("messages" to false, "scheduledTasks" to false, "needsAttention" to false)
    user.leaveWith(Server.Run("1", "running"))
    val asked = user.server.asked.size
    user.phone.pass(hours = 5)
    expect("asked", user.server.asked.size, asked)
  }

  story("the user no longer wants to see the work, just while the server answers") {
    val user = User()
    user.set("liveConnection" to true)
    user.leaveWith(Server.Run("1", "running"))
    user.phone.open()
    user.server.meanwhile = {
      user.server.meanwhile = {}
      val off = arrayOf(user.settings, user.server.url, "token", "", "en")
      user.phone.app!!.call(MODULE, "setSettings", *off)
      Thread.sleep(100)
    }
    user.phone.pass(seconds = 12)
    user.phone.pass(minutes = 5)
    expect("shown", user.phone.notices.values.map { it.channel }, listOf())
  }

  // Six hours a day since Android 15. Here it is a tenth of one.
  story("shows the work until the system ends that") {
    for (api in listOf(29, 31, 34, 35, 36)) {
      val user = User(Phone(api, syncLimit = 6 * 60_000))
      user.set("liveConnection" to true)
      val run = Server.Run("1", "running")
      user.leaveWith(run)
      expect("shown on $api", user.phone.notices.values.map { it.channel }, listOf("tuvi-live"))
      user.phone.pass(minutes = 8)
      run.status = "completed"
      user.phone.pass(hours = 1)
      expect("heard on $api", user.heard, listOf("Nora: Done"))
      expect("left on $api", user.phone.notices.values.map { it.channel }, listOf("tuvi-messages"))
      expect("crashes on $api", user.phone.crashes, listOf())
    }
  }
}
