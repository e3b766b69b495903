import { once } from "node:events";
import type { AddressInfo, Server } from "node:net";

/** On this machine only. With port 0 the system chooses a free one. */
export async function listen(server: Server, port: number): Promise<number> {
  server.listen(port, "127.0.0.1");
  await once(server, "listening");
  return (server.address() as AddressInfo).port;
}
