package stories

import org.json.JSONObject
import phone.Notice
import phone.Phone

private val address = System.getProperty("server")

private fun JSONObject.rows(name: String) =
  getJSONArray(name).let { all -> (0 until all.length()).map(all::getJSONObject) }

/** Somebody whose phone lies beside the tablet on which they write. */
private class Owner {
  val writer = Writer()
  val phone = Phone()
  private val space = writer.call("spaces/list").rows("spaces")[0]
  val bot = space.rows("bots").first { it.getString("name") == "Nora" }.getString("id")

  init {
    phone.open().call(MODULE, "resume", address, writer.token, space.getString("id"), "en")
    phone.settle()
    phone.leave()
    phone.pass(minutes = 5)
  }

  fun write(text: String) {
    writer.call("threads/send", "botId" to bot, "text" to text)
    // The bots live by the true clock.
    Thread.sleep(1_500)
  }

  private fun ofBots(notices: Collection<Notice>) = notices.filter { it.channel != "tuvi-children" }

  val heard
    get() = ofBots(phone.heard)

  val shown
    get() = ofBots(phone.notices.values)

  fun read() = writer.call("threads/markRead", "botId" to bot)
}

fun otherDevices() {
  story("what was read on the tablet is not told on the phone") {
    val owner = Owner()
    for (round in 1..3) {
      owner.write("hello $round")
      owner.read()
      owner.phone.pass(minutes = 16)
    }
    expect("heard", owner.heard.map { it.label }, listOf())
  }

  story("a notice goes once its chat was read on the tablet, and says what the bot has said") {
    val owner = Owner()
    owner.write("hello")
    owner.phone.pass(minutes = 16)
    expect("does not repeat the user", owner.heard.single().text != "hello")
    owner.read()
    owner.phone.pass(minutes = 16)
    expect("left", owner.shown.size, 0)
  }

  story("a failure is told, although it leaves nothing to read, and stays") {
    val owner = Owner()
    owner.write("fail")
    owner.read()
    owner.phone.pass(minutes = 16)
    owner.phone.pass(minutes = 16)
    expect("shown", owner.shown.map { it.label }, listOf("Failed"))
  }
}
