package app.tuvi.speech

import android.content.Context
import android.speech.tts.TextToSpeech
import android.speech.tts.UtteranceProgressListener
import android.speech.tts.Voice
import java.io.IOException
import java.util.UUID
import kotlinx.coroutines.CompletableDeferred
import kotlinx.coroutines.withTimeoutOrNull

private const val START_LIMIT_MS = 10_000L

/** The system's engine, which takes a while to start. */
internal class Engine(context: Context) {
  private val status = CompletableDeferred<Int>()
  val tts = TextToSpeech(context) { status.complete(it) }

  /** Null when it did not start or was lost. */
  suspend fun voices(): Set<Voice>? {
    val isReady = withTimeoutOrNull(START_LIMIT_MS) { status.await() } == TextToSpeech.SUCCESS
    return if (isReady) tts.voices else null
  }
}

/** Learns when a text has come to its end. The end of an older one may still be told. */
internal class Utterance : UtteranceProgressListener() {
  val id = UUID.randomUUID().toString()
  val end = CompletableDeferred<Unit>()

  override fun onStart(id: String) {}

  override fun onDone(id: String) {
    if (id == this.id) end.complete(Unit)
  }

  override fun onStop(id: String, interrupted: Boolean) = onDone(id)

  @Deprecated("Deprecated in Java")
  override fun onError(id: String) {
    if (id == this.id) end.completeExceptionally(IOException("The engine refused the text"))
  }
}
