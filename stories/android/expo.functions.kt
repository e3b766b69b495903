package expo.modules.kotlin.functions

import android.App
import expo.modules.kotlin.modules.AsyncFunctionBuilder
import expo.modules.kotlin.modules.Function
import kotlinx.coroutines.CoroutineScope
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.SupervisorJob
import kotlinx.coroutines.launch

/** Gives a function that answers null until there is a result. */
fun begin(body: suspend () -> Any?): () -> Result<Any?>? {
  var result: Result<Any?>? = null
  CoroutineScope(SupervisorJob() + Dispatchers.Main).launch { result = runCatching { body() } }
  return { result }
}

infix fun <R> AsyncFunctionBuilder.Coroutine(body: suspend () -> R) =
  functions.set(name, Function(listOf()) { begin { body() } })

inline infix fun <R, reified A, reified B> AsyncFunctionBuilder.Coroutine(
  crossinline body: suspend (A, B) -> R
) =
  functions.set(
    name,
    Function(listOf(A::class.java, B::class.java)) { (a, b) -> begin { body(a as A, b as B) } },
  )
