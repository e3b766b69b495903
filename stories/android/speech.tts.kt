package android.speech.tts

import android.App
import android.content.Context
import android.media.AudioManager
import android.os.Bundle
import java.util.Locale

class Voice(
  val name: String,
  val locale: Locale,
  val isNetworkConnectionRequired: Boolean,
  val features: Set<String>,
) {
  val quality = QUALITY_NORMAL

  companion object {
    const val QUALITY_NORMAL = 300
  }
}

abstract class UtteranceProgressListener {
  abstract fun onStart(id: String)

  abstract fun onDone(id: String)

  abstract fun onError(id: String)

  open fun onStop(id: String, interrupted: Boolean) {}
}

class TextToSpeech(context: Context, listener: (Int) -> Unit) {
  private val speech = App.current.phone.speech
  private var isBound = false
  private var listener: UtteranceProgressListener? = null
  private var current: Pair<String, App.Timer>? = null

  init {
    val startsAfter = speech.startsAfter
    if (startsAfter == null) listener(ERROR)
    else App.current.after(startsAfter) {
      isBound = true
      speech.isAlive = true
      listener(SUCCESS)
    }
  }

  private val isThere
    get() = isBound && speech.isAlive

  /** Null once the engine is lost. */
  val voices: Set<Voice>?
    get() =
      if (!isThere) null
      else speech.voices.map {
        val features = if (it.isInstalled) setOf() else setOf(Engine.KEY_FEATURE_NOT_INSTALLED)
        Voice(it.name, Locale.forLanguageTag(it.language), it.needsNetwork, features)
      }.toSet()

  val defaultVoice
    get() = voices?.firstOrNull()

  val isSpeaking
    get() = isThere && current != null

  private var voice: Voice? = null

  fun setVoice(value: Voice) = SUCCESS.also { voice = value }

  fun setOnUtteranceProgressListener(value: UtteranceProgressListener) =
    SUCCESS.also { listener = value }

  fun speak(text: CharSequence, mode: Int, more: Bundle?, id: String): Int {
    if (!isThere) return ERROR
    speech.said += "${voice?.name}: $text"
    val isVoice = more?.getInt(Engine.KEY_PARAM_STREAM) == AudioManager.STREAM_VOICE_CALL
    speech.place = App.current.phone.sound.placeOf(isVoice)
    val end = App.current.after(text.length * speech.letterMs) {
      current = null
      if (speech.isAlive) listener?.onDone(id)
    }
    current = id to end
    return SUCCESS
  }

  fun stop(): Int {
    val (id, end) = current ?: return SUCCESS
    App.current.cancel(end)
    current = null
    listener?.onStop(id, true)
    return SUCCESS
  }

  fun shutdown() {
    stop()
    isBound = false
  }

  object Engine {
    const val KEY_FEATURE_NOT_INSTALLED = "notInstalled"
    const val KEY_PARAM_STREAM = "streamType"
  }

  companion object {
    const val SUCCESS = 0
    const val ERROR = -1
    const val QUEUE_ADD = 1
  }
}
