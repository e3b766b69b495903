/** The server that the app talks to now. Everything that waits compares it after each await. */
import { createListeners } from "@/shared/state/store";
import { clearUnsentSends } from "../outbox/outboxStore";
import { defaultApiBase, normalizeApiBase } from "./serverAddress";

let cached: string | undefined;
const listeners = createListeners();

export function currentApiBase(): string {
  const address = normalizeApiBase(cached ?? defaultApiBase());
  if (!address.ok) throw new Error(address.error);
  return address.url;
}

export const subscribeApiBase = listeners.add;

/** Messages that wait for another server are dropped: they belong to its chats. */
export function setCachedApiBase(url: string) {
  if (cached !== undefined && cached !== url) clearUnsentSends();
  cached = url;
  listeners.tell();
}
