package stories

import javax.net.SocketFactory
import phone.Phone
import phone.Server

fun network() {
  story("a line that is dead is given up after 30 s, and a file holds nothing up for long") {
    for (api in listOf(28, 29)) {
      val isWatched = api >= 29
      val phone = Phone(api)
      val type = phone.process().javaClass.classLoader.loadClass("app.tuvi.networkcache.LineWatch")
      val sockets = type.getField("INSTANCE").get(null) as SocketFactory
      val server = Server().address
      sockets.createSocket(server.address, server.port).use {
        expect("is connected", it.isConnected)
        val waiting = phone.mostUnsentBytes ?: it.sendBufferSize
        expect("waits to be sent on $api", waiting <= if (isWatched) 16 * 1024 else 2 * 64 * 1024)
      }
      expect("gives up on $api", phone.longestSilenceMs, if (isWatched) 30_000 else null)
    }
  }
}
