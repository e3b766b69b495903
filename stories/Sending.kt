package stories

fun sending() {
  for (isEnded in listOf(false, true)) {
    val then = if (isEnded) ", and the app is ended" else ""
    story("a message waits for a network as one leaves$then") {
      val user = User()
      val phone = user.phone
      phone.isOnline = false
      user.call("wantToSend", true)
      phone.leave()
      if (isEnded) phone.endProcess()
      phone.pass(minutes = 10)
      expect("without a network", phone.app?.tasks.orEmpty(), listOf())
      phone.isOnline = true
      phone.pass(seconds = 1)
      expect("with one", phone.app!!.tasks, listOf("TuviSend"))
      user.call("wantToSend", true)
      phone.app!!.finishTasks()
      phone.pass(minutes = 1)
      expect("after a failure", phone.app!!.tasks, listOf("TuviSend"))
      user.call("wantToSend", false)
      phone.app!!.finishTasks()
      phone.pass(hours = 5)
      expect("after success", phone.app!!.tasks, listOf())
      expect("crashes", phone.crashes, listOf())
    }
  }
}
