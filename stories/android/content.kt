package android.content

import android.App
import android.content.pm.PackageManager
import android.content.res.Configuration
import android.content.res.Resources
import android.net.Uri
import android.os.PersistableBundle
import java.io.Closeable
import java.io.File
import java.io.FileNotFoundException
import java.io.InputStream
import phone.Manifest

open class Context {
  val app
    get() = App.current

  val packageName = "app.tuvi"
  val packageManager = PackageManager()
  open val resources = Resources(Configuration())
  val applicationContext: Context
    get() = app
  val cacheDir
    get() = File(app.phone.folder, "cache").apply { mkdirs() }
  open val contentResolver
    get() = ContentResolver()

  fun createConfigurationContext(configuration: Configuration) =
    object : Context() {
      override val resources = Resources(configuration)
    }

  fun getString(id: Int): String {
    val (name, text) = Manifest.texts("").entries.toList()[id]
    return Manifest.texts(resources.configuration.language)[name] ?: text
  }

  open fun getSystemService(name: String): Any? =
    when (name) {
      NOTIFICATION_SERVICE -> android.app.NotificationManager()
      JOB_SCHEDULER_SERVICE -> android.app.job.JobScheduler()
      POWER_SERVICE -> android.os.PowerManager()
      AUDIO_SERVICE -> android.media.AudioManager()
      CLIPBOARD_SERVICE -> ClipboardManager()
      else -> null
    }

  fun getSharedPreferences(name: String, mode: Int) =
    SharedPreferences(app.phone.disk.getOrPut(name) { mutableMapOf() })

  fun startService(intent: Intent) = app.start(intent)

  fun startForegroundService(intent: Intent) = app.start(intent)

  fun stopService(intent: Intent) = true.also { app.post { app.stop(intent.component!!) } }

  fun registerReceiver(receiver: BroadcastReceiver, filter: IntentFilter) =
    app.receivers.set(receiver, filter.action)

  fun unregisterReceiver(receiver: BroadcastReceiver) {
    app.receivers.remove(receiver) ?: throw IllegalArgumentException("Receiver not registered")
  }

  fun startActivity(intent: Intent) {
    app.events += "startActivity" to intent.action
  }

  companion object {
    const val MODE_PRIVATE = 0
    const val NOTIFICATION_SERVICE = "notification"
    const val JOB_SCHEDULER_SERVICE = "jobscheduler"
    const val POWER_SERVICE = "power"
    const val AUDIO_SERVICE = "audio"
    const val CLIPBOARD_SERVICE = "clipboard"
  }
}

class ComponentName(context: Context, type: Class<*>) {
  val className: String = type.name
}

class Intent(val action: String?, data: Uri? = null) {
  var data = data
    private set
  var type: String? = null
    private set
  var clipData: ClipData? = null
  var component: String? = null
  val extras = mutableMapOf<String, Any?>()

  constructor(context: Context, type: Class<*>) : this(null) {
    component = type.name
  }

  fun setPackage(name: String) = this

  fun setAction(name: String) = Intent(name, data).also { it.component = component }

  fun addFlags(flags: Int) = this

  fun setType(value: String) = apply { type = value }

  fun setDataAndType(address: Uri, value: String) = setType(value).also { data = address }

  fun putExtra(name: String, value: Any?) = apply { extras[name] = value }

  fun getStringExtra(name: String) = extras[name] as String?

  fun getCharSequenceExtra(name: String) = extras[name] as CharSequence?

  fun getIntExtra(name: String, other: Int) = extras[name] as Int? ?: other

  fun hasExtra(name: String) = name in extras

  companion object {
    const val EXTRA_TEXT = "android.intent.extra.TEXT"
    const val EXTRA_STREAM = "android.intent.extra.STREAM"
    const val EXTRA_INTENT = "android.intent.extra.INTENT"
    const val EXTRA_ALTERNATE_INTENTS = "android.intent.extra.ALTERNATE_INTENTS"
    const val ACTION_CHOOSER = "android.intent.action.CHOOSER"
    const val ACTION_SEND = "android.intent.action.SEND"
    const val ACTION_VIEW = "android.intent.action.VIEW"
    const val FLAG_GRANT_READ_URI_PERMISSION = 1
    const val FLAG_ACTIVITY_NEW_TASK = 0x10000000

    fun createChooser(target: Intent, title: CharSequence?) =
      Intent(ACTION_CHOOSER).putExtra(EXTRA_INTENT, target)
  }
}

/** Like the true ones, they keep their answers after a change that no disk has seen. */
class SharedPreferences(private val values: MutableMap<String, Any?>) {
  fun getBoolean(name: String, other: Boolean) = values[name] as Boolean? ?: other

  fun getString(name: String, other: String?) = values[name] as String? ?: other

  /** The true one gives a set that must not be changed, too. */
  @Suppress("UNCHECKED_CAST")
  fun getStringSet(name: String, other: Set<String>?) = values[name] as Set<String>? ?: other

  val all: Map<String, Any?>
    get() = values.toMap()

  fun edit() = Editor(values)

  class Editor(private val values: MutableMap<String, Any?>) {
    private val changes = mutableListOf<() -> Unit>()

    fun putBoolean(name: String, value: Boolean) = apply { changes += { values[name] = value } }

    fun putString(name: String, value: String?) = apply { changes += { values[name] = value } }

    fun putStringSet(name: String, value: Set<String>) =
      apply { changes += { values[name] = value } }

    fun remove(name: String) = apply { changes += { values.remove(name) } }

    fun clear() = apply { changes += { values.clear() } }

    fun apply() = changes.forEach { it() }

    fun commit() = apply().let { true }
  }
}

/** Reads what other apps lend, which may fail at any moment. */
class ContentResolver {
  private fun lent(uri: Uri) =
    App.current.phone.lent[uri.toString()] ?: throw SecurityException("No permission for $uri")

  fun getType(uri: Uri) = App.current.phone.lent[uri.toString()]?.type

  fun openInputStream(uri: Uri): InputStream? {
    val file = lent(uri)
    if (!file.isReadable) throw FileNotFoundException("$uri")
    var left = file.size
    return object : InputStream() {
      override fun read() = if (left-- > 0) 0 else -1

      override fun read(bytes: ByteArray, from: Int, most: Int): Int {
        if (left <= 0) return -1
        return minOf(left, most.toLong()).toInt().also { left -= it }
      }
    }
  }

  fun query(uri: Uri, columns: Array<String>, a: Any?, b: Any?, c: Any?): Cursor? =
    Cursor(lent(uri).name)

  companion object {
    const val SCHEME_CONTENT = "content"
  }
}

class Cursor(private val name: String?) : Closeable {
  fun moveToFirst() = true

  fun getString(column: Int) = name

  override fun close() = Unit
}

class ClipData(private val items: List<Item>, val description: ClipDescription) {
  class Item(val uri: Uri?, val text: CharSequence? = null)

  val itemCount = items.size

  fun getItemAt(index: Int) = items[index]

  companion object {
    fun newRawUri(label: CharSequence?, address: Uri) =
      ClipData(listOf(Item(address)), ClipDescription(listOf()))

    fun newPlainText(label: CharSequence?, text: CharSequence) =
      ClipData(listOf(Item(null, text)), ClipDescription(listOf("text/plain")))
  }
}

class ClipDescription(private val types: List<String>) {
  val mimeTypeCount = types.size
  var extras: PersistableBundle? = null

  fun getMimeType(index: Int) = types[index]

  companion object {
    const val MIMETYPE_TEXT_PLAIN = "text/plain"
    const val MIMETYPE_TEXT_HTML = "text/html"
    const val MIMETYPE_TEXT_INTENT = "text/vnd.android.intent"
  }
}

class ClipboardManager {
  fun setPrimaryClip(clip: ClipData) {
    val isSensitive = clip.description.extras?.values?.get("android.content.extra.IS_SENSITIVE")
    App.current.phone.copied = "${clip.getItemAt(0).text}" to (isSensitive == true)
  }
}

class IntentFilter(val action: String)

abstract class BroadcastReceiver {
  abstract fun onReceive(context: Context, intent: Intent)
}
