package org.json

import org.jetbrains.kotlin.com.google.gson.Gson
import org.jetbrains.kotlin.com.google.gson.JsonArray
import org.jetbrains.kotlin.com.google.gson.JsonElement
import org.jetbrains.kotlin.com.google.gson.JsonNull
import org.jetbrains.kotlin.com.google.gson.JsonObject
import org.jetbrains.kotlin.com.google.gson.JsonPrimitive

class JSONException(why: String) : Exception(why)

private fun <T> wanted(value: T?, what: String): T = value ?: throw JSONException("No $what")

private fun objectIn(text: String): JsonObject {
  val element = runCatching { Gson().fromJson(text, JsonElement::class.java) }.getOrNull()
  return wanted(element as? JsonObject, "object in $text")
}

private fun elementOf(value: Any?): JsonElement =
  when (value) {
    null -> JsonNull.INSTANCE
    is JSONObject -> value.fields
    is JSONArray -> value.rows
    is Boolean -> JsonPrimitive(value)
    is Number -> JsonPrimitive(value)
    else -> JsonPrimitive("$value")
  }

class JSONArray internal constructor(internal val rows: JsonArray) {
  constructor(of: Collection<*>) : this(JsonArray()) {
    for (row in of) rows.add(elementOf(row))
  }

  fun length() = rows.count()

  fun getJSONObject(at: Int) =
    JSONObject(wanted(rows.elementAtOrNull(at) as? JsonObject, "object at $at"))

  override fun toString() = "$rows"
}

class JSONObject internal constructor(internal val fields: JsonObject) {
  constructor() : this(JsonObject())

  constructor(text: String) : this(objectIn(text))

  constructor(of: Map<*, *>) : this() {
    for ((name, value) in of) put("$name", value)
  }

  fun put(name: String, value: Any?) = apply { fields.add(name, elementOf(value)) }

  fun has(name: String) = fields.has(name)

  fun isNull(name: String) = fields[name]?.isJsonNull ?: true

  fun keys() = fields.entrySet().map { it.key }.iterator()

  /** Gives any value as text, even that there is none. */
  fun getString(name: String): String =
    wanted(fields[name], name).let { if (it.isJsonPrimitive) it.asString else "$it" }

  fun optString(name: String) = if (has(name)) getString(name) else ""

  fun getBoolean(name: String) = wanted(getString(name).toBooleanStrictOrNull(), "boolean $name")

  fun optBoolean(name: String) = optString(name) == "true"

  fun getJSONObject(name: String) = JSONObject(wanted(fields[name] as? JsonObject, "object $name"))

  fun getJSONArray(name: String) = JSONArray(wanted(fields[name] as? JsonArray, "array $name"))

  override fun toString() = "$fields"
}
