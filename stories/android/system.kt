package android.system

import java.io.FileDescriptor

object OsConstants {
  const val IPPROTO_TCP = 6
  const val TCP_USER_TIMEOUT = 18
}

object Os {
  fun setsockoptInt(descriptor: FileDescriptor, level: Int, option: Int, value: Int) {
    if (level to option == OsConstants.IPPROTO_TCP to OsConstants.TCP_USER_TIMEOUT) {
      android.App.current.phone.longestSilenceMs = value
    }
  }
}
