/**
 * Answers under https at `localhost`, with a certificate that this server makes itself. Browsers
 * have to be told to accept it. It is made when the first visitor comes.
 */
import type { RequestListener } from "node:http";
import { createServer as createSecureServer, type Server } from "node:https";
import { createServer, type Socket } from "node:net";
import { listen } from "./listen";

let certificate: Promise<{ key: string; cert: string }> | undefined;

async function makeCertificate() {
  const { generate } = await import("selfsigned");
  const pems = await generate([{ name: "commonName", value: "localhost" }], { keyType: "ec" });
  return { key: pems.private, cert: pems.cert };
}

/** Gives the address. `answer` is called for when somebody comes. */
export async function listenSecurely(port: number, answer: () => Promise<RequestListener>) {
  let server: Promise<Server> | undefined;
  const start = async () => {
    certificate ??= makeCertificate();
    const [pems, listener] = await Promise.all([certificate, answer()]);
    return createSecureServer(pems, listener);
  };
  const welcome = async (socket: Socket) => {
    server ??= start();
    (await server).emit("connection", socket);
  };
  const door = createServer({ pauseOnConnect: true }, (socket) => {
    welcome(socket).catch((error) => {
      console.error(error);
      socket.destroy();
    });
  });
  return `https://localhost:${await listen(door, port)}`;
}
