package expo.modules.kotlin.modules

import android.App
import android.app.Activity
import expo.modules.kotlin.AppContext
import expo.modules.kotlin.Promise
import expo.modules.kotlin.records.Record

class Function(val types: List<Class<*>>, val body: (List<Any?>) -> Any?)

abstract class Module {
  lateinit var appContext: AppContext
  val definition by lazy { definition() }

  abstract fun definition(): ModuleDefinitionBuilder

  fun sendEvent(name: String, body: Any? = null) {
    App.current.events += name to body
  }

  fun tell(moment: String) = definition.tell(moment)

  /** A function that answers through a promise gives that. */
  fun call(name: String, arguments: List<Any?>): Any? {
    val function = definition.functions.getValue(name)
    val promise = if (function.types.lastOrNull() == Promise::class.java) Promise() else null
    val given = (arguments + listOfNotNull(promise)).zip(function.types, ::convert)
    val answer = function.body(given)
    return if (promise != null) ({ promise.answer }) else answer
  }

  private fun convert(value: Any?, type: Class<*>): Any? {
    if (!Record::class.java.isAssignableFrom(type)) return value
    val record = type.getConstructor().newInstance()
    for ((name, member) in value as Map<*, *>) {
      type.getDeclaredField(name as String).apply { isAccessible = true }.set(record, member)
    }
    return record
  }
}

fun ModuleDefinition(build: ModuleDefinitionBuilder.() -> Unit) =
  ModuleDefinitionBuilder().apply(build)

data class OnActivityResultPayload(val requestCode: Int)

class AsyncFunctionBuilder(val name: String, val functions: MutableMap<String, Function>)

class ModuleDefinitionBuilder {
  val functions = mutableMapOf<String, Function>()
  private val moments = mutableMapOf<String, () -> Unit>()

  fun tell(moment: String) = moments[moment]?.invoke() ?: Unit

  fun Name(name: String) = Unit

  fun Events(vararg names: String) = Unit

  fun OnCreate(body: () -> Unit) = moments.set("OnCreate", body)

  fun OnDestroy(body: () -> Unit) = moments.set("OnDestroy", body)

  fun OnStartObserving(event: String, body: () -> Unit) = moments.set("start $event", body)

  fun OnStopObserving(event: String, body: () -> Unit) = moments.set("stop $event", body)

  fun OnActivityEntersForeground(body: () -> Unit) = moments.set("OnActivityEntersForeground", body)

  fun OnActivityEntersBackground(body: () -> Unit) = moments.set("OnActivityEntersBackground", body)

  fun OnActivityResult(body: (Activity, OnActivityResultPayload) -> Unit) {
    moments["OnActivityResult"] = {
      body(App.current.activity, OnActivityResultPayload(App.current.lastRequest))
    }
  }

  fun AsyncFunction(name: String) = AsyncFunctionBuilder(name, functions)

  fun <R> AsyncFunction(name: String, body: () -> R) = add(name) { body() }

  inline fun <R, reified A> AsyncFunction(name: String, crossinline body: (A) -> R) =
    add(name, A::class.java) { (a) -> body(a as A) }

  inline fun <R, reified A, reified B> AsyncFunction(name: String, crossinline body: (A, B) -> R) =
    add(name, A::class.java, B::class.java) { (a, b) -> body(a as A, b as B) }

  inline fun <R, reified A, reified B, reified C> AsyncFunction(
    name: String,
    crossinline body: (A, B, C) -> R,
  ) =
    add(name, A::class.java, B::class.java, C::class.java) { (a, b, c) ->
      body(a as A, b as B, c as C)
    }

  inline fun <R, reified A, reified B, reified C, reified D> AsyncFunction(
    name: String,
    crossinline body: (A, B, C, D) -> R,
  ) =
    add(name, A::class.java, B::class.java, C::class.java, D::class.java) { (a, b, c, d) ->
      body(a as A, b as B, c as C, d as D)
    }

  inline fun <R, reified A, reified B, reified C, reified D, reified E> AsyncFunction(
    name: String,
    crossinline body: (A, B, C, D, E) -> R,
  ) =
    add(name, A::class.java, B::class.java, C::class.java, D::class.java, E::class.java) {
      (a, b, c, d, e) ->
      body(a as A, b as B, c as C, d as D, e as E)
    }

  fun <R> Function(name: String, body: () -> R) = AsyncFunction(name, body)

  inline fun <R, reified A> Function(name: String, crossinline body: (A) -> R) =
    AsyncFunction(name, body)

  inline fun <R, reified A, reified B, reified C> Function(
    name: String,
    crossinline body: (A, B, C) -> R,
  ) = AsyncFunction(name, body)

  fun add(name: String, vararg types: Class<*>, body: (List<Any?>) -> Any?) {
    functions[name] = Function(types.toList(), body)
  }
}
