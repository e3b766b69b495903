package stories

import phone.Phone

private val versions = listOf(29, 31, 33, 34, 35, 36)

/** Gives null while the app waits for the answer. */
@Suppress("UNCHECKED_CAST")
private fun User.startCall(bot: String): Any? {
  val answer = call("startCall", bot) as () -> Any?
  phone.settle()
  return answer()
}

private val User.callShown
  get() = phone.notices.values.find { it.channel == "tuvi-calls" }?.title

private fun User.pressHangUp() {
  val notice = phone.notices.values.single { it.channel == "tuvi-calls" }
  phone.app!!.press(notice.actions.getValue("Hang up"))
  phone.settle()
}

fun calls() {
  story("a call goes on with the screen off, and ends") {
    for (api in versions) {
      val user = User(Phone(api))
      expect("runs on $api", user.startCall("Nora"), true)
      user.phone.leave()
      user.phone.pass(hours = 1)
      expect("shown on $api", user.callShown, "Nora")
      expect("awake on $api", user.phone.wakeLocks.size, 1)
      user.call("stopCall")
      expect("shown afterwards", user.callShown, null)
      expect("awake afterwards", user.phone.wakeLocks.size, 0)
      expect("crashes", user.phone.crashes, listOf())
    }
  }

  story("a call of five hours") {
    val user = User()
    user.startCall("Nora")
    user.phone.pass(hours = 5)
    user.call("stopCall")
    expect("crashes", user.phone.crashes, listOf())
  }

  story("the next bot takes over while the screen is off") {
    for (api in versions) {
      val user = User(Phone(api))
      user.startCall("Nora")
      user.phone.leave()
      user.phone.pass(minutes = 10)
      expect("runs on $api", user.startCall("Milo"), true)
      expect("shown on $api", user.callShown, "Milo")
    }
  }

  story("the system refuses the service") {
    val user = User()
    user.phone.allow("RECORD_AUDIO", false)
    expect("without the microphone", user.startCall("Nora"), false)
    user.phone.allow("RECORD_AUDIO", true)
    user.phone.leave()
    user.phone.pass(minutes = 10)
    expect("from the background", user.startCall("Nora"), false)
    expect("awake", user.phone.wakeLocks.size, 0)
    user.phone.open()
    expect("back in front", user.startCall("Nora"), true)
    expect("crashes", user.phone.crashes, listOf())
  }

  val farewells =
    mapOf<String, User.() -> Unit>(
      "swiping the app away" to { phone.swipeAway() },
      "the button in the notification" to { pressHangUp() },
    )
  for ((way, hangUp) in farewells) {
    story("$way ends a call, but not before the app's code has told the server") {
      val user = User()
      user.startCall("Nora")
      user.phone.leave()
      user.phone.pass(minutes = 30)
      user.hangUp()
      expect("told", user.phone.app!!.events.map { it.first }, listOf("onAppRemoved"))
      expect("shown meanwhile", user.callShown, "Nora")
      user.call("stopCall")
      expect("shown", user.callShown, null)
      expect("awake", user.phone.wakeLocks.size, 0)
    }

    story("$way ends a call whose code no longer answers, and not the next one") {
      val user = User()
      user.startCall("Nora")
      user.hangUp()
      user.phone.pass(seconds = 11)
      expect("shown", user.callShown, null)
      user.startCall("Nora")
      user.hangUp()
      user.call("stopCall")
      user.startCall("Milo")
      user.phone.pass(minutes = 1)
      expect("shown", user.callShown, "Milo")
    }
  }

  story("the app's code is loaded anew during a call") {
    val user = User()
    user.startCall("Nora")
    user.phone.app!!.destroyModules()
    user.phone.settle()
    expect("shown", user.callShown, null)
  }
}
