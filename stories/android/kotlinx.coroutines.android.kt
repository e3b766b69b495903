@file:OptIn(InternalCoroutinesApi::class)

package kotlinx.coroutines.android

import android.App
import kotlin.coroutines.CoroutineContext
import kotlinx.coroutines.CancellableContinuation
import kotlinx.coroutines.Delay
import kotlinx.coroutines.DisposableHandle
import kotlinx.coroutines.InternalCoroutinesApi
import kotlinx.coroutines.MainCoroutineDispatcher
import kotlinx.coroutines.internal.MainDispatcherFactory

/** Coroutines look for this class by its name. All their waiting goes by the phone's clock. */
class AndroidDispatcherFactory : MainDispatcherFactory {
  override val loadPriority = 1

  override fun createDispatcher(
    allFactories: List<MainDispatcherFactory>
  ): MainCoroutineDispatcher = MainThread
}

private object MainThread : MainCoroutineDispatcher(), Delay {
  override val immediate = this

  override fun dispatch(context: CoroutineContext, block: Runnable) = App.current.post(block::run)

  override fun scheduleResumeAfterDelay(
    timeMillis: Long,
    continuation: CancellableContinuation<Unit>,
  ) {
    val timer = App.current.after(timeMillis) { continuation.resumeWith(Result.success(Unit)) }
    continuation.invokeOnCancellation { App.current.cancel(timer) }
  }

  override fun invokeOnTimeout(
    timeMillis: Long,
    block: Runnable,
    context: CoroutineContext,
  ): DisposableHandle {
    val timer = App.current.after(timeMillis, block::run)
    return DisposableHandle { App.current.cancel(timer) }
  }
}
