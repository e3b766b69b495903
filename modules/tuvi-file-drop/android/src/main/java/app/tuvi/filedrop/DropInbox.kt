package app.tuvi.filedrop

import android.content.ContentResolver
import android.content.Context
import android.net.Uri
import android.provider.OpenableColumns
import java.io.File
import java.io.IOException
import java.util.UUID

/** Copies of dropped files, since the other app lends them for a moment only. */
internal class DropInbox(private val context: Context) {
  private val folder = File(context.cacheDir, "dropped-files")
  private val resolver: ContentResolver
    get() = context.contentResolver

  init {
    // Nobody asks any more for what an earlier run has left.
    folder.deleteRecursively()
  }

  /** This app could read its own files for another one that only names them. */
  fun isForeign(uri: Uri): Boolean {
    val provider = uri.authority.orEmpty().substringAfterLast('@')
    val isOwn = provider == context.packageName || provider.startsWith("${context.packageName}.")
    return uri.scheme == ContentResolver.SCHEME_CONTENT && !isOwn
  }

  /**
   * What is too large comes without an address. One that can't be read comes with an address that
   * leads nowhere, and so fails where the others are read.
   */
  fun take(uri: Uri, maxBytes: Long): Map<String, Any> {
    val copy = File(folder.apply { mkdirs() }, UUID.randomUUID().toString())
    val size = runCatching { copy(uri, copy, maxBytes) }.getOrNull()
    val isTooLarge = size != null && size > maxBytes
    if (size == null || isTooLarge) copy.delete()
    return buildMap {
      put("name", nameOf(uri))
      resolver.getType(uri)?.let { put("mimeType", it.substringBefore(';')) }
      if (size != null) put("size", size)
      if (!isTooLarge) put("uri", Uri.fromFile(copy).toString())
    }
  }

  /** Reads no more than shows that there is too much. */
  private fun copy(from: Uri, to: File, maxBytes: Long): Long {
    val source = resolver.openInputStream(from) ?: throw IOException("Nothing at $from")
    return source.use { input ->
      to.outputStream().use { output ->
        val buffer = ByteArray(DEFAULT_BUFFER_SIZE)
        var size = 0L
        while (size <= maxBytes) {
          val read = input.read(buffer)
          if (read < 0) break
          output.write(buffer, 0, read)
          size += read
        }
        size
      }
    }
  }

  /** The address of a file rarely holds its name. */
  fun nameOf(uri: Uri): String {
    val column = arrayOf(OpenableColumns.DISPLAY_NAME)
    val name =
      runCatching {
        resolver.query(uri, column, null, null, null)?.use { if (it.moveToFirst()) it.getString(0) else null }
      }
    return name.getOrNull() ?: uri.lastPathSegment ?: "file"
  }

  fun release(uri: Uri) {
    val file = File(uri.path ?: return)
    if (file.parentFile == folder) file.delete()
  }
}
