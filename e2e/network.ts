/**
 * A network that can be cut while it carries something. The browser's own way of going offline
 * leaves open what is open, and an answer would go on arriving.
 */

import type { AddressInfo } from "node:net";
import { connect, createServer, type Socket } from "node:net";

export async function startNetwork(server: string) {
  const port = Number(new URL(server).port);
  const open = new Set<Socket>();
  let isCut = false;
  const relay = createServer((near) => {
    if (isCut) return void near.destroy();
    const far = connect(port, "127.0.0.1");
    for (const [from, to] of [
      [near, far],
      [far, near],
    ] as const) {
      open.add(from);
      from.pipe(to);
      from.on("error", () => {});
      from.on("close", () => {
        open.delete(from);
        to.destroy();
      });
    }
  });
  await new Promise<void>((resolve) => relay.listen(0, "127.0.0.1", resolve));
  const cut = () => {
    isCut = true;
    for (const socket of open) socket.destroy();
  };
  return {
    address: `http://127.0.0.1:${(relay.address() as AddressInfo).port}`,
    cut,
    mend() {
      isCut = false;
    },
    stop() {
      cut();
      relay.close();
    },
  };
}
