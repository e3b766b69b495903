/**
 * Answers under https at `localhost`, with a certificate that this server makes itself. Browsers
 * have to be told to accept it.
 */
import type { RequestListener } from "node:http";
import { createServer } from "node:https";
import { listen } from "./listen";

let certificate: Promise<{ key: string; cert: string }> | undefined;

async function makeCertificate() {
  const { generate } = await import("selfsigned");
  const pems = await generate([{ name: "commonName", value: "localhost" }], { keyType: "ec" });
  return { key: pems.private, cert: pems.cert };
}

/** Gives the address, at which `answerAt` makes what answers there. */
export async function listenSecurely(
  port: number,
  answerAt: (address: string) => RequestListener | Promise<RequestListener>,
): Promise<string> {
  certificate ??= makeCertificate();
  const server = createServer(await certificate);
  const address = `https://localhost:${await listen(server, port)}`;
  server.on("request", await answerAt(address));
  return address;
}
