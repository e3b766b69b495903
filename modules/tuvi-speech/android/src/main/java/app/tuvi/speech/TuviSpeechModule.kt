package app.tuvi.speech

import android.speech.tts.Voice
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.functions.Coroutine
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** Lets the device read texts aloud. */
class TuviSpeechModule : Module() {
  private val speaker = Speaker { appContext.reactContext ?: throw Exceptions.ReactContextLost() }

  override fun definition() = ModuleDefinition {
    Name("TuviSpeech")

    AsyncFunction("voices") Coroutine { -> speaker.voices().map(::describe) }

    AsyncFunction("speak") Coroutine { text: String, voice: String? -> speaker.speak(text, voice) }

    AsyncFunction<Unit>("stop") { speaker.stop() }

    OnDestroy { speaker.close() }
  }

  private fun describe(voice: Voice) =
    mapOf(
      "identifier" to voice.name,
      "name" to voice.name,
      "language" to voice.locale.toLanguageTag(),
      "isEnhanced" to (voice.quality > Voice.QUALITY_NORMAL),
    )
}
