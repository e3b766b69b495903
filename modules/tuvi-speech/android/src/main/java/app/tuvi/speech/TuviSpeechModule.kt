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
import kotlinx.coroutines.Job
import kotlinx.coroutines.delay
import kotlinx.coroutines.launch

private const val LOOK_MS = 500L

/** A call of the phone's own rings or lasts. */
internal val AudioManager.isOnPhone
  get() = mode == AudioManager.MODE_RINGTONE || mode == AudioManager.MODE_IN_CALL

/**
 * Lets the device read texts aloud, and tells when others should not hear them: through a headset
 * that is lost, or during a phone call. A call with a bot has a line of its own.
 */
class TuviSpeechModule : Module() {
  private val speaker = Speaker { appContext.reactContext ?: throw Exceptions.ReactContextLost() }

  private var watching: Context? = null
  private val headset =
    object : BroadcastReceiver() {
      override fun onReceive(context: Context, intent: Intent) = sendEvent("onHeadsetLost")
    }

  private var phoneWatch: Job? = null
  private val isOnPhone: Boolean
    get() {
      val audio = appContext.reactContext?.getSystemService(Context.AUDIO_SERVICE) as AudioManager?
      return audio?.isOnPhone ?: false
    }

  /** Only touched on the main thread. */
  private var line: CallLine? = null

  override fun definition() = ModuleDefinition {
    Name("TuviSpeech")

    Events("onHeadsetLost", "onPhoneCallChanged")

    Function<Boolean>("isOnPhone") { isOnPhone }

    OnStartObserving("onPhoneCallChanged") {
      val before = isOnPhone
      phoneWatch = appContext.mainQueue.launch { watchPhone(before) }
    }

    OnStopObserving("onPhoneCallChanged") { phoneWatch?.cancel() }

    OnStartObserving("onHeadsetLost") {
      watching = appContext.reactContext
      watching?.registerReceiver(headset, IntentFilter(AudioManager.ACTION_AUDIO_BECOMING_NOISY))
    }

    OnStopObserving("onHeadsetLost") { stopWatching() }

    AsyncFunction("voices") Coroutine { -> speaker.voices().map(::describe) }

    AsyncFunction("speak") Coroutine { text: String, voice: String? -> speaker.speak(text, voice) }

    AsyncFunction<Unit>("stop") { speaker.stop() }

    // A call that takes over from another finds the line open.
    AsyncFunction("openLine") Coroutine { -> appContext.mainQueue.launch { openLine() }.join() }

    AsyncFunction<Unit>("closeLine") { appContext.mainQueue.launch { closeLine() } }

    OnDestroy {
      stopWatching()
      closeLine()
      speaker.close()
    }
  }

  /** Before version 12, Android tells nobody. */
  private suspend fun watchPhone(before: Boolean) {
    var last = before
    while (true) {
      delay(LOOK_MS)
      val now = isOnPhone
      if (now != last) sendEvent("onPhoneCallChanged")
      last = now
    }
  }

  private suspend fun openLine() {
    val context = appContext.reactContext ?: return
    val own = line ?: CallLine(context).also { line = it }
    own.adjust().join()
  }

  private fun closeLine() {
    line?.close()
    line = null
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
