package phone

/** Headsets without a cable, and the places where something is heard. */
class Sound(private val phone: Phone) {
  class Headset(val isLowEnergy: Boolean = false, val answersAfter: Long? = 1_000)

  /** The one that the user wears. */
  var headset: Headset? = null
    set(value) {
      field = value
      line = null
      onDevices.toList().forEach { it() }
      phone.settle()
    }

  /** What the app has asked for, and whose microphone works. */
  var asked: Headset? = null
  var line: Headset? = null
    set(value) {
      field = value
      onLine.toList().forEach { it() }
    }

  /** One of the phone's own, with a person. The line comes back by itself only since Android 12. */
  var hasCall = false
    set(value) {
      field = value
      line = asked.takeIf { !value && phone.api >= 31 }
      onFocus?.invoke(!value)
      phone.settle()
    }

  val hasMusic
    get() = !hasCall && onFocus == null

  fun placeOf(isVoice: Boolean) =
    when {
      isVoice -> if (line != null) "headset" else "ear"
      headset != null && line?.isLowEnergy != false -> "headset"
      else -> "speaker"
    }

  val onDevices = mutableListOf<() -> Unit>()
  val onLine = mutableListOf<() -> Unit>()
  var onFocus: ((Boolean) -> Unit)? = null

  fun forgetApp() {
    onDevices.clear()
    onLine.clear()
    onFocus = null
    asked = null
    line = null
  }
}
