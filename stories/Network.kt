package stories

import javax.net.SocketFactory
import phone.Phone
import phone.Server

fun network() {
  story("a line that is dead is given up after 30 s, and a file holds nothing up for long") {
    for ((api, limit) in mapOf(28 to null, 29 to 30_000)) {
      val phone = Phone(api)
      val type = phone.process().javaClass.classLoader.loadClass("app.tuvi.networkcache.LineWatch")
      val sockets = type.getField("INSTANCE").get(null) as SocketFactory
      val server = Server().address
      sockets.createSocket(server.address, server.port).use {
        expect("is connected", it.isConnected)
        expect("waits to be sent", it.sendBufferSize <= 2 * 64 * 1024)
      }
      expect("gives up on $api", phone.longestSilenceMs, limit)
    }
  }
}
