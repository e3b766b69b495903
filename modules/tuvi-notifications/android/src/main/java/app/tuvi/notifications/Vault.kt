package app.tuvi.notifications

import android.content.Context
import android.security.keystore.KeyGenParameterSpec
import android.security.keystore.KeyProperties
import android.util.Base64
import java.security.KeyStore
import javax.crypto.Cipher
import javax.crypto.KeyGenerator
import javax.crypto.SecretKey
import javax.crypto.spec.GCMParameterSpec
import org.json.JSONObject

private const val STORE = "tuvi-session"
private const val KEYS = "AndroidKeyStore"
private const val IV_BYTES = 12
private const val TAG_BITS = 128

/** Keeps the session for when the system has ended the app. Only this phone can read it. */
internal class Vault(context: Context) {
  private val store = context.getSharedPreferences(STORE, Context.MODE_PRIVATE)
  private val cipher = Cipher.getInstance("AES/GCM/NoPadding")

  fun write(account: Account) {
    val text =
      JSONObject()
        .put("server", account.server)
        .put("token", account.token)
        .put("spaceId", account.spaceId)
        .put("locale", account.locale)
        .put("headers", JSONObject(account.headers))
    cipher.init(Cipher.ENCRYPT_MODE, key())
    val sealed = cipher.iv + cipher.doFinal(text.toString().toByteArray())
    store.edit().putString(STORE, Base64.encodeToString(sealed, Base64.NO_WRAP)).commit()
  }

  /**
   * Null when nobody is signed in. Fails when the phone can't use its key now, or has lost it: then
   * the app writes anew when it is opened.
   */
  fun read(): Account? {
    val sealed = Base64.decode(store.getString(STORE, null) ?: return null, Base64.NO_WRAP)
    cipher.init(Cipher.DECRYPT_MODE, key(), GCMParameterSpec(TAG_BITS, sealed, 0, IV_BYTES))
    val text = JSONObject(String(cipher.doFinal(sealed, IV_BYTES, sealed.size - IV_BYTES)))
    val headers = text.getJSONObject("headers")
    return Account(
      server = text.getString("server"),
      token = text.getString("token"),
      spaceId = text.getString("spaceId"),
      locale = text.getString("locale"),
      headers = headers.keys().asSequence().associateWith(headers::getString),
    )
  }

  fun clear() {
    store.edit().clear().commit()
  }

  private fun key(): SecretKey {
    val known = KeyStore.getInstance(KEYS).apply { load(null) }.getKey(STORE, null)
    if (known != null) return known as SecretKey
    val use = KeyProperties.PURPOSE_ENCRYPT or KeyProperties.PURPOSE_DECRYPT
    val key =
      KeyGenParameterSpec.Builder(STORE, use)
        .setBlockModes(KeyProperties.BLOCK_MODE_GCM)
        .setEncryptionPaddings(KeyProperties.ENCRYPTION_PADDING_NONE)
        .setKeySize(256)
        .build()
    return KeyGenerator.getInstance(KeyProperties.KEY_ALGORITHM_AES, KEYS).run {
      init(key)
      generateKey()
    }
  }
}
