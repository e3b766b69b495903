package phone

/** The engine that reads aloud, in a process of its own. */
class Speech {
  class Voice(
    val name: String,
    val language: String,
    val needsNetwork: Boolean = false,
    val isInstalled: Boolean = true,
  )

  /** Null when none is installed. */
  var startsAfter: Long? = 500
  var isAlive = true
  var letterMs = 50L
  val voices =
    mutableListOf(
      Voice("de-de-x-nfh-local", "de-DE"),
      Voice("en-us-x-iol-local", "en-US"),
      Voice("en-US-language", "en-US"),
    )
  val said = mutableListOf<String>()
  /** Where the last text is heard. */
  var place = ""
}

/** What another app lends: by its address. */
class Lent(val name: String?, val type: String?, val size: Long, val isReadable: Boolean = true)
