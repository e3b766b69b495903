package android.system

import java.io.FileDescriptor

object OsConstants {
  const val IPPROTO_TCP = 6
  const val TCP_USER_TIMEOUT = 18
}

/** Linux has one more for connections than Android has a name for. */
private const val TCP_NOTSENT_LOWAT = 25

object Os {
  fun setsockoptInt(descriptor: FileDescriptor, level: Int, option: Int, value: Int) {
    if (level != OsConstants.IPPROTO_TCP) return
    val phone = android.App.current.phone
    when (option) {
      OsConstants.TCP_USER_TIMEOUT -> phone.longestSilenceMs = value
      TCP_NOTSENT_LOWAT -> phone.mostUnsentBytes = value
    }
  }
}
