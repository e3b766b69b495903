package app.tuvi.speech

import android.content.Context
import android.media.AudioAttributes
import android.media.AudioDeviceCallback
import android.media.AudioDeviceInfo
import android.media.AudioFocusRequest
import android.media.AudioManager
import android.os.Build
import kotlinx.coroutines.Job
import kotlinx.coroutines.MainScope
import kotlinx.coroutines.cancel
import kotlinx.coroutines.launch
import kotlinx.coroutines.sync.Mutex
import kotlinx.coroutines.sync.withLock
import kotlinx.coroutines.withTimeoutOrNull

private const val LONGEST_WAIT_MS = 3_000L

/**
 * Lets a call be held with a wireless headset, and without the music of other apps. Headsets may come
 * and go meanwhile. Where Android refuses, the call goes on without.
 */
internal class CallLine(context: Context) {
  private val audio = context.getSystemService(Context.AUDIO_SERVICE) as AudioManager
  private val headsets =
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.S) NewHeadsets(audio)
    else OldHeadsets(context, audio)

  /** The headset that did not answer. It has another number once it has been away. */
  private var refused: Int? = null
  private val turns = Mutex()
  private val scope = MainScope()

  private val devices =
    object : AudioDeviceCallback() {
      override fun onAudioDevicesAdded(added: Array<AudioDeviceInfo>) = follow()

      override fun onAudioDevicesRemoved(removed: Array<AudioDeviceInfo>) = follow()
    }

  /** A phone call takes it, together with the headset, and only the focus comes back by itself. */
  private val focus =
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.O) null
    else
      AudioFocusRequest.Builder(AudioManager.AUDIOFOCUS_GAIN_TRANSIENT)
        .setAudioAttributes(voice())
        .setAcceptsDelayedFocusGain(true)
        .setOnAudioFocusChangeListener { if (it == AudioManager.AUDIOFOCUS_GAIN) follow() }
        .build()

  init {
    focus?.let(audio::requestAudioFocus)
    audio.registerAudioDeviceCallback(devices, null)
  }

  fun close() {
    scope.cancel()
    audio.unregisterAudioDeviceCallback(devices)
    headsets.close()
    focus?.let(audio::abandonAudioFocusRequest)
  }

  /** Done when a headset has the line, or none will. */
  fun adjust(): Job = scope.launch { turns.withLock { takeHeadset() } }

  private fun follow() {
    adjust()
  }

  private suspend fun takeHeadset() {
    if (audio.isOnPhone) return
    val headset = headsets.first()?.takeIf { it.id != refused } ?: return headsets.close()
    if (withTimeoutOrNull(LONGEST_WAIT_MS) { headsets.open(headset) } == true) return
    refused = headset.id
    headsets.close()
  }

  /** Android would make anything but speech quieter while another app says something. */
  private fun voice() =
    AudioAttributes.Builder()
      .setUsage(AudioAttributes.USAGE_VOICE_COMMUNICATION)
      .setContentType(AudioAttributes.CONTENT_TYPE_SPEECH)
      .build()
}
