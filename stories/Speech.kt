package stories

import phone.Phone
import phone.Sound.Headset
import phone.Speech.Voice

private const val SPEECH = "app.tuvi.speech.TuviSpeechModule"

private class Reader(val phone: Phone = Phone()) {
  init {
    phone.open()
  }

  @Suppress("UNCHECKED_CAST")
  fun call(function: String, vararg arguments: Any?): () -> Result<Any?>? {
    val answer = phone.app!!.call(SPEECH, function, *arguments)
    phone.settle()
    return answer as? () -> Result<Any?>? ?: { null }
  }
}

fun speech() {
  story("the device reads with the chosen voice, and tells when it has finished") {
    val reader = Reader()
    val end = reader.call("speak", "Guten Tag", "de-de-x-nfh-local")
    expect("has ended", end(), null)
    reader.phone.pass(seconds = 2)
    expect("said", reader.phone.speech.said, listOf("de-de-x-nfh-local: Guten Tag"))
    expect("has ended", end()?.isSuccess, true)
  }

  story("only voices that are there are offered") {
    val reader = Reader()
    reader.phone.speech.voices += Voice("fr-fr-x-a-local", "fr-FR", isInstalled = false)
    reader.phone.speech.voices += Voice("fr-fr-x-a-network", "fr-FR", needsNetwork = true)
    val voices = reader.call("voices")
    reader.phone.pass(seconds = 1)
    expect("count", (voices()!!.getOrThrow() as List<*>).size, 2)
  }

  story("no engine is installed, or it doesn't start") {
    for (startsAfter in listOf(null, 60_000L)) {
      val reader = Reader()
      reader.phone.speech.startsAfter = startsAfter
      val end = reader.call("speak", "Hello", null)
      reader.phone.pass(seconds = 21)
      expect("fails", end()?.isFailure, true)
      reader.phone.speech.startsAfter = 100
      val next = reader.call("speak", "Hello", null)
      reader.phone.pass(seconds = 2)
      expect("the next try", next()?.isSuccess, true)
    }
  }

  story("the engine dies while it reads, and the next text is read by a new one") {
    val reader = Reader()
    val end = reader.call("speak", "A long text ".repeat(50), null)
    reader.phone.pass(seconds = 3)
    reader.phone.speech.isAlive = false
    reader.phone.pass(seconds = 5)
    expect("fails", end()?.isFailure, true)
    val next = reader.call("speak", "Hello", null)
    reader.phone.pass(seconds = 3)
    expect("the next one", next()?.isSuccess, true)
  }

  story("stopped while the engine starts, it stays silent") {
    val reader = Reader()
    val end = reader.call("speak", "Hello", null)
    reader.call("stop")
    reader.phone.pass(seconds = 5)
    expect("said", reader.phone.speech.said, listOf())
    expect("has ended", end()?.isSuccess, true)
  }

  story("a new text cuts off the one before") {
    val reader = Reader()
    val first = reader.call("speak", "A long text ".repeat(50), null)
    reader.phone.pass(seconds = 2)
    val second = reader.call("speak", "Hello", null)
    expect("the first has ended", first()?.isSuccess, true)
    expect("the second has ended", second(), null)
    reader.phone.pass(seconds = 2)
    expect("the second has ended", second()?.isSuccess, true)
  }

  story("a phone call comes and ends") {
    val reader = Reader()
    val app = reader.phone.app!!
    app.listen(SPEECH, "onPhoneCallChanged")
    for (hasCall in listOf(true, false)) {
      reader.phone.sound.hasCall = hasCall
      reader.phone.pass(seconds = 5)
      expect("known", app.call(SPEECH, "isOnPhone"), hasCall)
    }
    expect("told", app.events.map { it.first }, List(2) { "onPhoneCallChanged" })
  }

  story("a call is held with the earbuds, which come and go, and are lent to a phone call") {
    for (api in listOf(29, 31, 36)) {
      val reader = Reader(Phone(api))
      val sound = reader.phone.sound
      fun expectCall(what: String, isHeadsets: Boolean) {
        reader.call("speak", "Hello", null)
        reader.phone.pass(seconds = 5)
        expect("$what, listens on $api", sound.line != null, isHeadsets)
        val place = if (isHeadsets) "headset" else "speaker"
        expect("$what, speaks on $api", reader.phone.speech.place, place)
        expect("$what, music on $api", sound.hasMusic, false)
      }
      sound.headset = Headset(isLowEnergy = api == 36)
      val isReady = reader.call("openLine")
      expect("waits for them", isReady(), null)
      reader.phone.pass(seconds = 1)
      expect("begins", isReady()?.isSuccess, true)
      expectCall("with them", true)
      sound.headset = null
      expectCall("without them", false)
      sound.headset = Headset()
      reader.phone.pass(seconds = 2)
      expectCall("with them again", true)
      sound.hasCall = true
      reader.phone.pass(minutes = 2)
      sound.hasCall = false
      reader.phone.pass(seconds = 2)
      expectCall("after a phone call", true)
      reader.call("closeLine")
      expect("line afterwards", sound.line, null)
      expect("music afterwards", sound.hasMusic, true)
      expect("crashes", reader.phone.crashes, listOf())
    }
  }

  story("a call begins after three seconds without a headset that doesn't answer") {
    for (api in listOf(29, 31, 36)) {
      val reader = Reader(Phone(api))
      reader.phone.sound.headset = Headset(answersAfter = null)
      val isReady = reader.call("openLine")
      reader.phone.pass(seconds = 3)
      expect("begins on $api", isReady()?.isSuccess, true)
      expect("asked for on $api", reader.phone.sound.asked, null)
    }
  }
}
