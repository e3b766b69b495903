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
private const val SEND_BUFFER_BYTES = 64 * 1024
private const val DEAD_AFTER_MS = 30_000

/**
 * Connections that the system itself ends when the other side has not taken what was sent. Only it
 * can tell a dead line from one on which a large file is under way.
 */
internal object LineWatch : SocketFactory() {
  override fun createSocket(): Socket =
    Socket().apply {
      sendBufferSize = SEND_BUFFER_BYTES
      // Before version 10, closing the descriptor would close the connection.
      if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.Q) limitSilence(this)
    }

  private fun limitSilence(socket: Socket) {
    val (level, option) = OsConstants.IPPROTO_TCP to OsConstants.TCP_USER_TIMEOUT
    runCatching {
      ParcelFileDescriptor.fromSocket(socket).use {
        Os.setsockoptInt(it.fileDescriptor, level, option, DEAD_AFTER_MS)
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
