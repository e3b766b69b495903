package app.tuvi.networkcache

import android.os.Build
import android.os.ParcelFileDescriptor
import android.system.Os
import android.system.OsConstants
import java.net.InetAddress
import java.net.InetSocketAddress
import java.net.Socket
import javax.net.SocketFactory

/** More of an upload would lie here unsent, and all that follows would wait behind it. */
private const val MOST_UNSENT_BYTES = 16 * 1024
/** The same for versions that can only limit what is under way, too, and with it the speed. */
private const val SEND_BUFFER_BYTES = 64 * 1024
private const val DEAD_AFTER_MS = 30_000
/** Linux knows it, and Android's own list of names doesn't. */
private const val TCP_NOTSENT_LOWAT = 25

/** Before version 10, closing the descriptor that it takes would close the connection. */
internal val canWatch = Build.VERSION.SDK_INT >= Build.VERSION_CODES.Q

/**
 * Connections that the system itself ends when the other side has not taken what was sent. Only it
 * can tell a dead line from one on which a large file is under way.
 */
internal object LineWatch : SocketFactory() {
  override fun createSocket(): Socket =
    Socket().apply { if (canWatch) watch(this) else sendBufferSize = SEND_BUFFER_BYTES }

  private fun watch(socket: Socket) {
    val limits =
      mapOf(
        OsConstants.TCP_USER_TIMEOUT to DEAD_AFTER_MS,
        TCP_NOTSENT_LOWAT to MOST_UNSENT_BYTES,
      )
    runCatching {
      // A socket has no descriptor before its first option.
      socket.soTimeout = 0
      ParcelFileDescriptor.fromSocket(socket).use {
        for ((option, value) in limits) {
          Os.setsockoptInt(it.fileDescriptor, OsConstants.IPPROTO_TCP, option, value)
        }
      }
    }
  }

  override fun createSocket(host: String, port: Int) = connected(InetSocketAddress(host, port))

  override fun createSocket(host: InetAddress, port: Int) = connected(InetSocketAddress(host, port))

  override fun createSocket(host: String, port: Int, localHost: InetAddress, localPort: Int) =
    connected(InetSocketAddress(host, port), InetSocketAddress(localHost, localPort))

  override fun createSocket(
    address: InetAddress,
    port: Int,
    localAddress: InetAddress,
    localPort: Int,
  ) = connected(InetSocketAddress(address, port), InetSocketAddress(localAddress, localPort))

  private fun connected(to: InetSocketAddress, from: InetSocketAddress? = null) =
    createSocket().apply {
      bind(from)
      connect(to)
    }
}
