package androidx.core.content

import android.content.Context
import android.content.Intent
import android.net.Uri
import java.io.File

object IntentCompat {
  @Suppress("UNCHECKED_CAST")
  fun <T> getParcelableExtra(intent: Intent, name: String, type: Class<T>) =
    intent.extras[name] as T?
}

object FileProvider {
  fun getUriForFile(context: Context, authority: String, file: File) =
    Uri.parse("content://$authority/${file.name}")
}
