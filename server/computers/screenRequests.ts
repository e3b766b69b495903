/**
 * The way to a computer's screen. Each address carries a capability: it says what may be done with
 * it, and this server holds to that, whatever the page at the other end tries.
 */
import { randomUUID } from "node:crypto";
import { readFile } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { json } from "node:stream/consumers";
import { z } from "zod";
import { serverAddress } from "../address";
import type { Computer } from "./Computer";
import { HandSchema } from "./Screen";

export const SCREEN_PATH = "/novnc/session/";
const LIFETIME_MS = 3_600_000;

interface Capability {
  computer: Computer;
  /** With a hold on the computer, hands may be used as long as it lasts. */
  leaseId: string | undefined;
}

const capabilities = new Map<string, Capability>();

/** A new address each time, as a server does that looks after many screens. */
export function screenUrl(computer: Computer, botId: string): string | null {
  if (!computer.screen) return null;
  const leaseId = computer.held?.botId === botId ? computer.held.leaseId : undefined;
  const key = `${Date.now() + LIFETIME_MS}.${randomUUID()}`;
  capabilities.set(key, { computer, leaseId });
  return `${serverAddress()}${SCREEN_PATH}${leaseId ? "control" : "view"}/${key}/screen`;
}

export async function answerScreen(
  pathname: string,
  request: IncomingMessage,
  response: ServerResponse,
) {
  const [, key = "", what] = pathname.slice(SCREEN_PATH.length).split("/");
  const capability = capabilities.get(key);
  if (!capability || Number.parseInt(key, 10) < Date.now()) {
    return void response.writeHead(404).end();
  }
  const { computer, leaseId } = capability;
  const { screen } = computer;
  if (computer.isDark || !screen) return void response.writeHead(503).end();
  if (what === "pictures") {
    return computer.lines.add(response, leaseId, (onPicture) => screen.watch(onPicture));
  }
  if (what === "hands") return takeHands(capability, request, response);
  const page = await readFile("server/computers/screen.html");
  response.writeHead(200, { "content-type": "text/html; charset=utf-8" }).end(page);
}

const HandsSchema = z.object({ hands: z.array(HandSchema), flushed: z.string().optional() });

async function takeHands(
  { computer, leaseId }: Capability,
  request: IncomingMessage,
  response: ServerResponse,
) {
  const received = HandsSchema.safeParse(await json(request).catch(() => undefined));
  if (!received.success) return void response.writeHead(400).end();
  const mayAct = leaseId !== undefined && leaseId === computer.held?.leaseId;
  if (!mayAct) return void response.writeHead(403).end();
  const { hands, flushed } = received.data;
  await Promise.all(hands.map((hand) => computer.screen?.use(hand)));
  if (flushed) computer.lines.flushed(flushed);
  response.writeHead(204).end();
}
