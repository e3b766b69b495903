package android.net

import java.io.File
import java.net.URLDecoder
import java.net.URLEncoder

class Uri private constructor(private val text: String) {
  val scheme = text.substringBefore(':', "").ifEmpty { null }
  val authority = if ("://" in text) text.substringAfter("://").split('/', '?', '#')[0] else null
  val path =
    if ("://" !in text) null
    else "/" + decode(text.substringAfter("://").substringAfter('/', "").split('?', '#')[0])
  val lastPathSegment = path?.split('/')?.lastOrNull { it.isNotEmpty() }

  override fun toString() = text

  fun buildUpon() = Builder(text)

  class Builder(private var text: String) {
    fun appendQueryParameter(name: String, value: String) = apply {
      text += (if ('?' in text) "&" else "?") + encode(name) + "=" + encode(value)
    }

    fun build() = Uri(text)
  }

  companion object {
    fun parse(text: String) = Uri(text)

    fun fromParts(scheme: String, part: String, fragment: String?) = Uri("$scheme:$part")

    fun fromFile(file: File) =
      Uri("file://" + file.path.split('/').joinToString("/", transform = ::encode))

    private fun encode(text: String) = URLEncoder.encode(text, "UTF-8").replace("+", "%20")

    private fun decode(text: String) = URLDecoder.decode(text.replace("+", "%2B"), "UTF-8")
  }
}
