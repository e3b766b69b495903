package phone

import java.io.File
import javax.xml.parsers.DocumentBuilderFactory
import org.w3c.dom.Element

/** What the app's own modules say in their manifests and texts, as the build merges them. */
object Manifest {
  private val files = File("modules").walk().filter { it.extension == "xml" }.toList()
  private val elements =
    files.filter { it.name == "AndroidManifest.xml" }.flatMap { elementsOf(it, "*") }

  val permissions = elements.filter { it.tagName == "uses-permission" }.map { it.name }.toSet()

  fun service(name: String): Element? =
    elements.find { it.tagName == "service" && name.endsWith(it.name) }

  fun texts(language: String): Map<String, String> {
    val (plain, region) = "$language-".split('-')
    val folders = listOf("values-$plain-r$region", "values-$plain", "values")
    val file = folders.firstNotNullOf { name -> files.find { it.parentFile.name == name } }
    return elementsOf(file, "string").associate { it.getAttribute("name") to it.textContent }
  }

  private fun elementsOf(file: File, tag: String): List<Element> {
    val document = DocumentBuilderFactory.newInstance().newDocumentBuilder().parse(file)
    val all = document.getElementsByTagName(tag)
    return (0 until all.length).map { all.item(it) as Element }
  }

  private val Element.name: String
    get() = getAttribute("android:name")
}
