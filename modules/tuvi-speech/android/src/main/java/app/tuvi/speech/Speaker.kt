package app.tuvi.speech

import android.content.Context
import android.media.AudioManager
import android.os.Bundle
import android.speech.tts.TextToSpeech
import android.speech.tts.Voice
import java.io.IOException
import kotlinx.coroutines.Job
import kotlinx.coroutines.coroutineScope
import kotlinx.coroutines.launch
import kotlinx.coroutines.withTimeoutOrNull

private const val LOOK_MS = 2_000L

/** Reads one text at a time. All but `close` is called on the same thread, and none holds it up. */
internal class Speaker(private val context: () -> Context) {
  @Volatile private var engine: Engine? = null
  private var reading: Job? = null

  /** Those that are on the device and need no network. */
  suspend fun voices(): List<Voice> {
    val (_, voices) = connect()
    return voices.filter {
      // "en-US-language" and its like only stand for one of the others.
      it.name.endsWith("-local", ignoreCase = true) &&
        !it.isNetworkConnectionRequired &&
        TextToSpeech.Engine.KEY_FEATURE_NOT_INSTALLED !in it.features
    }
  }

  /** Returns when the text has been read or was stopped. Cuts off the text before. */
  suspend fun speak(text: String, voice: String?) = coroutineScope {
    stop()
    reading = launch { read(text, voice) }
  }

  fun stop() {
    reading?.cancel()
    engine?.tts?.stop()
  }

  fun close() {
    engine?.tts?.shutdown()
  }

  private suspend fun read(text: String, voice: String?) {
    val (tts, voices) = connect()
    val utterance = Utterance()
    tts.setOnUtteranceProgressListener(utterance)
    (voices.find { it.name == voice } ?: tts.defaultVoice)?.let(tts::setVoice)
    tts.speak(text, TextToSpeech.QUEUE_ADD, way(), utterance.id)
    // Nobody is told that the engine's process has ended: it is silent, and the end doesn't come.
    var isSpeaking = true
    while (withTimeoutOrNull(LOOK_MS) { utterance.end.await() } == null) {
      if (!isSpeaking) throw IOException("The engine was lost")
      isSpeaking = tts.isSpeaking
    }
  }

  /** While a headset has the line of a call, it plays the voices of calls alone. */
  private fun way(): Bundle? {
    val audio = context().getSystemService(Context.AUDIO_SERVICE) as AudioManager
    if (!audio.isBluetoothScoOn) return null
    return Bundle().apply {
      putInt(TextToSpeech.Engine.KEY_PARAM_STREAM, AudioManager.STREAM_VOICE_CALL)
    }
  }

  /** An engine that was lost knows no voices any more, and gets a successor. */
  private suspend fun connect(): Pair<TextToSpeech, Set<Voice>> {
    repeat(2) {
      val own = engine ?: Engine(context()).also { engine = it }
      own.voices()?.let { return own.tts to it }
      own.tts.shutdown()
      if (engine === own) engine = null
    }
    throw IOException("No engine starts")
  }
}
