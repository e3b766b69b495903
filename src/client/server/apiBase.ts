/** The server that the app talks to now. Everything that waits compares it after each await. */
import { createListeners } from "@/shared/state/store";
import { clearUnsentSends } from "../outbox/outboxStore";
import { defaultApiBase } from "./serverAddress";

let cached: string | undefined;
const listeners = createListeners();

/** Asked for every event of a stream, so it reads no address anew. */
export const currentApiBase = (): string => cached ?? defaultApiBase();

export const subscribeApiBase = listeners.add;

/**
 * Takes a normalised address. Messages that wait for another server are dropped: they belong to its
 * chats.
 */
export function setCachedApiBase(url: string) {
  if (cached !== undefined && cached !== url) clearUnsentSends();
  cached = url;
  listeners.tell();
}
