package androidx.core.content

import android.content.Intent

object IntentCompat {
  @Suppress("UNCHECKED_CAST")
  fun <T> getParcelableExtra(intent: Intent, name: String, type: Class<T>) =
    intent.extras[name] as T?
}
