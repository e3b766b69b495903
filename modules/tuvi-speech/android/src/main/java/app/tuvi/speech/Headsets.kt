package app.tuvi.speech

import android.content.BroadcastReceiver
import android.content.Context
import android.content.Intent
import android.content.IntentFilter
import android.media.AudioDeviceInfo
import android.media.AudioManager
import kotlinx.coroutines.CompletableDeferred

/** Wireless ones: their microphones work only while an app holds a call's line to them. */
internal interface Headsets {
  fun first(): AudioDeviceInfo?

  /** False when Android refuses. A headset that doesn't answer is waited for without end. */
  suspend fun open(headset: AudioDeviceInfo): Boolean

  fun close()
}

/** Since Android 12. */
internal class NewHeadsets(private val audio: AudioManager) : Headsets {
  override fun first() =
    audio.availableCommunicationDevices.find {
      it.type == AudioDeviceInfo.TYPE_BLE_HEADSET || it.type == AudioDeviceInfo.TYPE_BLUETOOTH_SCO
    }

  override suspend fun open(headset: AudioDeviceInfo): Boolean {
    val answer = CompletableDeferred<Boolean>()
    val listener =
      AudioManager.OnCommunicationDeviceChangedListener {
        if (it?.id == headset.id) answer.complete(true)
      }
    audio.addOnCommunicationDeviceChangedListener(Runnable::run, listener)
    try {
      if (audio.communicationDevice?.id == headset.id) return true
      // One that has just gone is an error.
      val isAccepted = runCatching { audio.setCommunicationDevice(headset) }.getOrDefault(false)
      return isAccepted && answer.await()
    } finally {
      audio.removeOnCommunicationDeviceChangedListener(listener)
    }
  }

  override fun close() = audio.clearCommunicationDevice()
}

/** Before, there was one line for all of them. */
@Suppress("DEPRECATION")
internal class OldHeadsets(private val context: Context, private val audio: AudioManager) :
  Headsets {
  override fun first() =
    audio.getDevices(AudioManager.GET_DEVICES_OUTPUTS).find {
      it.type == AudioDeviceInfo.TYPE_BLUETOOTH_SCO
    }

  override suspend fun open(headset: AudioDeviceInfo): Boolean {
    if (audio.isBluetoothScoOn) return true
    val answer = CompletableDeferred<Boolean>()
    val receiver =
      object : BroadcastReceiver() {
        override fun onReceive(context: Context, news: Intent) {
          val state = news.getIntExtra(AudioManager.EXTRA_SCO_AUDIO_STATE, 0)
          if (state == AudioManager.SCO_AUDIO_STATE_CONNECTED) answer.complete(true)
        }
      }
    context.registerReceiver(receiver, IntentFilter(AudioManager.ACTION_SCO_AUDIO_STATE_UPDATED))
    try {
      audio.startBluetoothSco()
      return answer.await()
    } finally {
      context.unregisterReceiver(receiver)
    }
  }

  override fun close() = audio.stopBluetoothSco()
}
