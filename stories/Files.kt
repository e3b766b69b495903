package stories

import java.io.File
import phone.Lent
import phone.Offer
import phone.Phone

private const val FILES = "app.tuvi.filedrop.TuviFileDropModule"
private const val MB = 1024 * 1024L

fun files() {
  story("files dragged onto the app: odd names, a huge one, one that is gone, its own") {
    val phone = Phone()
    phone.open()
    val app = phone.app!!
    app.call(FILES, "setDropTarget", true, 10 * MB, 4)
    phone.settle()
    phone.lent["content://other/1"] = Lent("Größe #1 & 100 %.pdf", "application/pdf", 3 * MB)
    phone.lent["content://other/2"] = Lent("film.mp4", "video/mp4", 5000 * MB)
    phone.lent["content://other/3"] = Lent("gone.txt", null, 10, isReadable = false)
    phone.lent["content://other/5"] = Lent(null, "image/png", 0)
    val others = (1..6).map { "content://other/$it" }
    val own = listOf("content://app.tuvi.files/secret", "file:///data/x")
    expect("taken", app.drop(others + own, listOf("application/pdf")))
    phone.settle()
    val dropped = app.events.last { it.first == "onFilesDropped" }.second as Map<*, *>
    val files = (dropped["files"] as List<*>).map { it as Map<*, *> }
    val names = listOf("Größe #1 & 100 %.pdf", "film.mp4", "gone.txt", "4")
    expect("names", files.map { it["name"] }, names)
    expect("skipped", dropped["skipped"], listOf<Any?>("5", "6"))
    expect("addresses", files.map { it["uri"] != null }, listOf(true, false, true, true))
    val copies = File(phone.folder, "cache/dropped-files").listFiles()!!
    expect("copies", copies.map { it.length() }, listOf(3 * MB))
    app.call(FILES, "release", files[0]["uri"])
    expect("copies", File(phone.folder, "cache/dropped-files").listFiles()!!.size, 0)
  }

  story("a chat that takes no files, and words") {
    val phone = Phone()
    phone.open()
    val app = phone.app!!
    app.call(FILES, "setDropTarget", true, 10 * MB, 4)
    phone.settle()
    expect("words", app.drop(listOf("content://other/1"), listOf("text/plain")), false)
    app.call(FILES, "setDropTarget", false, 0L, 0)
    phone.settle()
    expect("files", app.drop(listOf("content://other/1"), listOf("image/png")), false)
  }

  story("what another app shares: a picture with words, a text file by itself") {
    val phone = Phone()
    phone.open()
    val app = phone.app!!
    val noted = { listOf("sharedWords", "sharedTextFile").map { app.call(FILES, it) } }
    app.share("Look at this", "content://photos/1")
    expect("a picture", noted(), listOf<Any?>("Look at this", null))
    app.share(null, "content://files/2")
    expect("a text file", noted(), listOf<Any?>(null, "content://files/2"))
    app.call(FILES, "clearShared")
    expect("once taken", noted(), listOf<Any?>(null, null))
  }

  story("a document can be opened in another app, not only passed on") {
    val app = Phone().open()
    val address = "content://app.tuvi.SharingFileProvider/Rent #1.pdf"
    val offers = listOf("SEND", "VIEW").map { Offer(it, "application/pdf", address) }
    repeat(2) {
      app.call(FILES, "share", "file:///data/cache/Rent%20%231.pdf", "application/pdf", null)
      expect("sheet", app.sheet, offers)
      app.closeSheet()
    }
  }
}
