package app.tuvi.speech

import android.content.BroadcastReceiver
import android.content.Context
import android.content.Intent
import android.content.IntentFilter
import android.media.AudioManager
import android.speech.tts.Voice
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.functions.Coroutine
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Lets the device read texts aloud, and tells when a headset no longer keeps them private. */
class TuviSpeechModule : Module() {
  private val speaker = Speaker { appContext.reactContext ?: throw Exceptions.ReactContextLost() }

  private var watching: Context? = null
  private val headset =
    object : BroadcastReceiver() {
      override fun onReceive(context: Context, intent: Intent) = sendEvent("onHeadsetLost")
    }

  override fun definition() = ModuleDefinition {
    Name("TuviSpeech")

    Events("onHeadsetLost")

    OnStartObserving {
      watching = appContext.reactContext
      watching?.registerReceiver(headset, IntentFilter(AudioManager.ACTION_AUDIO_BECOMING_NOISY))
    }

    OnStopObserving { stopWatching() }

    AsyncFunction("voices") Coroutine { -> speaker.voices().map(::describe) }

    AsyncFunction("speak") Coroutine { text: String, voice: String? -> speaker.speak(text, voice) }

    AsyncFunction<Unit>("stop") { speaker.stop() }

    OnDestroy {
      stopWatching()
      speaker.close()
    }
  }

  private fun stopWatching() {
    watching?.unregisterReceiver(headset)
    watching = null
  }

  private fun describe(voice: Voice) =
    mapOf(
      "identifier" to voice.name,
      "name" to voice.name,
      "language" to voice.locale.toLanguageTag(),
      "isEnhanced" to (voice.quality > Voice.QUALITY_NORMAL),
    )
}
