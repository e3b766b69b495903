/**
 * The world outside the service: whoever else the app has to do with, played by this process, on free
 * ports, so that many servers run side by side.
 *
 * A provider of identities is there from the start. Its page takes any name. Clients sign people in
 * at `/auth`, fetch tokens at `/token` and who it was at `/me`; `OUTSIDE_CLIENT` is known to it, and
 * others register themselves at `/reg`.
 */
import { createServer, type RequestListener } from "node:http";
import { identityProvider } from "./identityProvider";
import { listen } from "./listen";
import { listenSecurely } from "./secureServer";

export interface OutsideWorld {
  /** For people and their browsers: https. */
  address: string;
  /** The same for requests of this server, which doesn't trust the certificate: http. */
  inside: string;
  /** Lets `answer` have every request whose path begins so, such as "/mail/". */
  serve(path: string, answer: RequestListener): void;
}

let world: Promise<OutsideWorld> | undefined;

export function outsideWorld(): Promise<OutsideWorld> {
  world ??= begin();
  return world;
}

async function begin(): Promise<OutsideWorld> {
  const others = new Map<string, RequestListener>();
  let provider: RequestListener | undefined;
  const answer: RequestListener = (request, response) => {
    const path = request.url ?? "/";
    const [, other] = [...others].find(([start]) => path.startsWith(start)) ?? [];
    (other ?? provider)?.(request, response);
  };
  const address = await listenSecurely(0, () => answer);
  const inside = `http://127.0.0.1:${await listen(createServer(answer), 0)}`;
  provider = await identityProvider(address);
  return { address, inside, serve: (path, own) => void others.set(path, own) };
}
