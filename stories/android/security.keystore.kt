package android.security.keystore

import java.io.InputStream
import java.io.OutputStream
import java.security.Key
import java.security.KeyStoreSpi
import java.security.Provider
import java.security.SecureRandom
import java.security.Security
import java.security.cert.Certificate
import java.security.spec.AlgorithmParameterSpec
import java.util.Collections
import java.util.Date
import javax.crypto.KeyGeneratorSpi
import javax.crypto.SecretKey
import javax.crypto.spec.SecretKeySpec
import phone.Phone

private var keys = mutableMapOf<String, ByteArray>()

/** Its keys outlive the process. */
fun install(phone: Phone) {
  keys = phone.keys
  Security.removeProvider("AndroidKeyStore")
  Security.addProvider(Keys())
}

class KeyGenParameterSpec private constructor(val alias: String) : AlgorithmParameterSpec {
  class Builder(private val alias: String, purposes: Int) {
    fun setBlockModes(vararg modes: String) = this

    fun setEncryptionPaddings(vararg paddings: String) = this

    fun setKeySize(bits: Int) = this

    fun build() = KeyGenParameterSpec(alias)
  }
}

object KeyProperties {
  const val PURPOSE_ENCRYPT = 1
  const val PURPOSE_DECRYPT = 2
  const val KEY_ALGORITHM_AES = "AES"
  const val BLOCK_MODE_GCM = "GCM"
  const val ENCRYPTION_PADDING_NONE = "NoPadding"
}

private class Keys : Provider("AndroidKeyStore", "1.0", "") {
  init {
    putService(of("KeyStore", "AndroidKeyStore") { Store() })
    putService(of("KeyGenerator", "AES") { Generator() })
  }

  private fun of(type: String, name: String, make: () -> Any) =
    object : Service(this, type, name, "android", null, null) {
      override fun newInstance(parameter: Any?) = make()
    }
}

private class Generator : KeyGeneratorSpi() {
  private var alias = ""

  override fun engineInit(random: SecureRandom?) = Unit

  override fun engineInit(size: Int, random: SecureRandom?) = Unit

  override fun engineInit(spec: AlgorithmParameterSpec, random: SecureRandom?) {
    alias = (spec as KeyGenParameterSpec).alias
  }

  override fun engineGenerateKey(): SecretKey =
    SecretKeySpec(ByteArray(32).also(SecureRandom()::nextBytes).also { keys[alias] = it }, "AES")
}

private class Store : KeyStoreSpi() {
  override fun engineGetKey(alias: String, password: CharArray?): Key? =
    keys[alias]?.let { SecretKeySpec(it, "AES") }

  override fun engineContainsAlias(alias: String) = alias in keys

  override fun engineDeleteEntry(alias: String) {
    keys.remove(alias)
  }

  override fun engineLoad(stream: InputStream?, password: CharArray?) = Unit

  override fun engineAliases() = Collections.enumeration(keys.keys)

  override fun engineSize() = keys.size

  override fun engineIsKeyEntry(alias: String) = alias in keys

  override fun engineIsCertificateEntry(alias: String) = false

  override fun engineGetCertificateChain(alias: String): Array<Certificate>? = null

  override fun engineGetCertificate(alias: String): Certificate? = null

  override fun engineGetCreationDate(alias: String) = Date()

  override fun engineGetCertificateAlias(certificate: Certificate): String? = null

  override fun engineSetKeyEntry(
    alias: String,
    key: Key,
    password: CharArray?,
    chain: Array<Certificate>?,
  ) = TODO()

  override fun engineSetKeyEntry(alias: String, key: ByteArray, chain: Array<Certificate>?) = TODO()

  override fun engineSetCertificateEntry(alias: String, certificate: Certificate) = TODO()

  override fun engineStore(stream: OutputStream?, password: CharArray?) = Unit
}
