package stories

import java.time.ZoneOffset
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

  story("an answer that comes right after one has left, on a slow line") {
    val user = User()
    val run = Server.Run("1", "running")
    user.server.meanwhile = {
      user.server.meanwhile = {}
      user.phone.lag(4_000)
      run.status = "completed"
      user.phone.lag(1_000)
    }
    user.leaveWith(run)
    user.phone.pass(minutes = 30)
    expect("heard", user.heard, listOf("Nora: Done"))
  }

  story("only what came after one has left is told, wherever the server has its clock") {
    for (zone in listOf("Z", "+02:00", "-03:00").map(ZoneOffset::of)) {
      val user = User()
      val run = Server.Run("1", "running")
      user.server.zone = zone
      user.server.runs += Server.Run("2", "completed", bot = "Milo")
      user.phone.pass(seconds = 5)
      // A second is all that the head of an answer tells, and this one begins within what follows.
      while (System.currentTimeMillis() % 1000 !in 100..200) Thread.sleep(10)
      user.server.meanwhile = {
        user.server.meanwhile = {}
        user.phone.lag(300)
        run.status = "completed"
        user.phone.lag(400)
      }
      user.leaveWith(run)
      user.phone.pass(minutes = 30)
      expect("heard", user.heard, listOf("Nora: Done"))
    }
  }

  story("the app's code begins anew while a chat is open, of which one wants to hear after leaving") {
    val user = User()
    user.call("setOpenThread", "bot-Nora", "thread-Nora")
    user.phone.app!!.destroyModules()
    user.open()
    val run = Server.Run("1", "running")
    user.leaveWith(run)
    run.status = "waiting_input"
    user.phone.pass(minutes = 30)
    expect("heard", user.heard, listOf("Nora: Needs input"))
  }

  story("what was read in the app is not told again after one has left without a network") {
    val user = User()
    val read = Server.Run("1", "running")
    val later = Server.Run("2", "running", bot = "Milo")
    user.server.runs += listOf(read, later)
    user.open()
    user.phone.pass(minutes = 1)
    read.status = "completed"
    user.phone.pass(minutes = 1)
    user.server.fault = { 503 to "" }
    user.phone.leave()
    user.phone.pass(minutes = 5)
    later.status = "completed"
    user.server.fault = null
    user.phone.pass(minutes = 30)
    expect("heard", user.heard, listOf("Milo: Done"))
  }

  story("the system has ended the process") {
    val user = User()
    val run = Server.Run("1", "running")
    user.leaveWith(run)
    user.phone.pass(minutes = 3)
    user.phone.endProcess()
    run.status = "waiting_input"
    user.phone.pass(minutes = 30)
    expect("heard", user.heard, listOf("Nora: Needs input"))
  }

  story("the phone was restarted") {
    val user = User()
    val run = Server.Run("1", "running")
    user.leaveWith(run)
    user.phone.restart()
    run.status = "completed"
    user.phone.pass(minutes = 30)
    expect("heard", user.heard, listOf("Nora: Done"))
  }

  story("a routine begins in the night") {
    val user = User()
    user.phone.leave()
    user.phone.pass(hours = 6)
    user.server.runs += Server.Run("1", "completed", trigger = "routine")
    user.phone.pass(minutes = 30)
    expect("heard", user.heard, listOf("Nora: Done"))
  }

  story("no network while one leaves") {
    val user = User()
    val run = Server.Run("1", "running")
    user.server.fault = { 503 to "" }
    user.leaveWith(run)
    user.phone.isOnline = false
    user.phone.pass(hours = 1)
    user.phone.isOnline = true
    user.server.fault = null
    user.phone.pass(minutes = 30)
    run.status = "completed"
    user.phone.pass(minutes = 30)
    expect("heard", user.heard, listOf("Nora: Done"))
  }

  story("the answer came while nobody could ask") {
    val user = User()
    val run = Server.Run("1", "running")
    user.server.fault = { 503 to "" }
    user.leaveWith(run)
    user.phone.pass(minutes = 10)
    run.status = "completed"
    user.server.fault = null
    user.phone.pass(minutes = 30)
    expect("heard", user.heard, listOf("Nora: Done"))
  }

  story("garbage instead of answers") {
    val rows = listOf("""{"runId":1}""", "null").map { """{"json":{"runs":[$it]}}""" }
    val garbage = (listOf("", "{}", "[]", "<html>") + rows).map { 200 to it }
    // A router that has the server's address now.
    val strangers = listOf("", "{}", "<html>Who are you?").map { 401 to it }
    for (answer in garbage + strangers) {
      val user = User()
      val run = Server.Run("1", "running")
      user.leaveWith(run)
      user.server.fault = { answer }
      user.phone.pass(minutes = 20)
      user.server.fault = null
      run.status = "completed"
      user.phone.pass(minutes = 30)
      expect("heard after $answer", user.heard, listOf("Nora: Done"))
      expect("crashes", user.phone.crashes, listOf())
    }
  }

  story("work in two spaces") {
    val user = User()
    val studio = Server.Run("1", "running", bot = "Ines")
    val own = Server.Run("2", "running")
    user.open("studio")
    user.server.spaces["studio"] = mutableListOf(studio)
    val before = user.server.asked.size
    user.open("own")
    val asked = user.server.asked.drop(before).map { it["x-tuvi-space-id"] }
    expect("asked about in the app", asked.toSet(), setOf("own"))
    user.leaveWith(own, "own")
    user.phone.pass(minutes = 2)
    studio.status = "waiting_input"
    user.phone.pass(minutes = 20)
    own.status = "completed"
    user.phone.pass(minutes = 30)
    expect("heard", user.heard, listOf("Ines: Needs input", "Nora: Done"))
    expect("link", user.phone.heard[0].link!!.substringAfter("spaceId="), "studio")
  }

  story("the selected space is gone, of which the server tells as of a session that is gone") {
    val user = User()
    user.open("own")
    user.open("studio")
    val run = Server.Run("1", "running")
    user.leaveWith(run, "own")
    user.server.gone += "studio"
    user.phone.pass(minutes = 20)
    run.status = "completed"
    user.phone.pass(minutes = 20)
    expect("heard", user.heard, listOf("Nora: Done"))
  }

  story("a server behind a gate that wants headers") {
    val user = User()
    user.call("setHeaders", mapOf("x-gate" to "open"))
    user.open()
    user.leaveWith(Server.Run("1", "running"))
    user.phone.endProcess()
    user.phone.pass(minutes = 40)
    expect("the gate", user.server.asked.last()["x-gate"], "open")
  }

  story("nothing on the disk tells the token, and nothing is left of it after signing out") {
    val user = User()
    expect("kept", "tuvi-session" in user.phone.disk)
    expect("hidden", "token" !in user.phone.disk.toString().replace("tuvi-session", ""))
    user.call("stop", true)
    val left = user.phone.disk.filterKeys { it != "tuvi-notifications" }.values
    expect("left", left.all { it.isEmpty() })
    user.phone.endProcess()
    user.phone.pass(hours = 5)
    expect("jobs", user.phone.jobRuns, 0)
  }

  story("the phone has lost its keys, as one does that was set up from another") {
    val user = User()
    user.leaveWith(Server.Run("1", "running"))
    user.phone.endProcess()
    user.phone.keys.clear()
    user.phone.pass(hours = 1)
    expect("crashes", user.phone.crashes, listOf())
    user.open()
    user.phone.leave()
    user.phone.endProcess()
    user.server.runs[0].status = "failed"
    user.phone.pass(hours = 1)
    expect("heard", user.heard, listOf("Nora: Failed"))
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
    expect("jobs", user.phone.jobs.size, 0)
  }

  story("a child is in need, and the phone tells its parent, who wants no news of bots") {
    val user = User()
    user.server.children["lia"] = listOf("quiet_hours")
    user.set("messages" to false, "scheduledTasks" to false, "needsAttention" to false)
    user.phone.leave()
    user.phone.pass(hours = 1)
    expect("heard of a late hour", user.heard, listOf())
    user.server.children["lia"] = listOf("quiet_hours", "crisis")
    user.phone.endProcess()
    user.phone.pass(hours = 1)
    val notice = user.phone.heard.single()
    expect("heard", notice.title to notice.text, "Crianças" to "Há um alerta novo para você ler.")
    expect("link", notice.link, "tuvi://kids-profile?tab=alerts&id=lia")
    user.server.children["lia"] = listOf()
    user.phone.pass(minutes = 20)
    expect("shown once it is read, or taken back", user.phone.notices.size, 0)
  }

  story("no child that has the phone sees that a child is in need") {
    val user = User()
    user.server.children["lia"] = listOf("crisis")
    user.open()
    user.call("rest", true)
    expect("shown", user.phone.notices.size, 0)
    user.server.children["davi"] = listOf("crisis")
    user.phone.leave()
    user.phone.pass(hours = 1)
    expect("shown to the child", user.phone.notices.size, 0)
    user.call("rest", false)
    expect("shown to the parent", user.phone.notices.size, 2)
  }

  story("notices are switched off in Android while the app is away") {
    val user = User()
    user.leaveWith(Server.Run("1", "running"))
    user.phone.allow("POST_NOTIFICATIONS", false)
    user.phone.pass(minutes = 20)
    val asked = user.server.asked.size
    user.phone.pass(hours = 10)
    expect("asked", user.server.asked.size, asked)
  }

  story("two hundred runs at once, and one that waits for the user") {
    val user = User()
    val runs = (1..200).map { Server.Run("$it", "running", bot = "Bot $it") }
    user.server.runs += runs
    user.phone.leave()
    user.phone.pass(minutes = 2)
    runs.forEach { it.status = "completed" }
    user.phone.pass(minutes = 20)
    val last = Server.Run("last", "waiting_input", bot = "Ines")
    user.server.runs += last
    user.phone.pass(minutes = 40)
    expect("the question is shown", user.phone.notices.values.any { it.title == "Ines" })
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

  story("whoever swipes the work away sees it again only once something has changed") {
    val user = User()
    val shown = { user.phone.notices.values.map { it.channel } }
    user.set("liveConnection" to true)
    user.leaveWith(Server.Run("1", "running"))
    user.phone.pass(seconds = 30)
    user.phone.notices.clear()
    user.phone.pass(minutes = 3)
    expect("shown", shown(), listOf())
    user.server.runs += Server.Run("2", "running", bot = "Milo")
    user.phone.pass(seconds = 15)
    expect("shown after a change", shown(), listOf("tuvi-live"))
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

  story("the parent's notices rest until the app has seen the PIN, however it ends meanwhile") {
    val ends =
      listOf<(Phone) -> Unit>(
        {},
        { it.app!!.destroyModules() },
        { it.endProcess() },
        { it.restart() },
      )
    for (end in ends) {
      val user = User()
      val told = Server.Run("1", "running")
      val asked = Server.Run("2", "running", bot = "Milo")
      val waiting = Server.Run("3", "running", bot = "Iris")
      user.server.runs += listOf(told, asked, waiting)
      user.phone.leave()
      user.phone.pass(minutes = 1)
      told.status = "completed"
      waiting.status = "waiting_input"
      user.phone.pass(minutes = 20)
      val before = user.heard
      user.open()
      user.call("rest", true)
      user.phone.leave()
      end(user.phone)
      asked.status = "waiting_input"
      user.phone.pass(minutes = 40)
      expect("shown to the child", user.phone.notices.size, 0)
      user.open()
      user.phone.pass(minutes = 20)
      expect("shown before the PIN", user.phone.notices.size, 0)
      user.call("rest", false)
      user.phone.leave()
      user.phone.pass(minutes = 20)
      val after = listOf("Milo: Needs input", "Iris: Needs input")
      expect("heard", user.heard, before + after)
    }
  }
}
