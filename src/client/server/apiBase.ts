/** The server that the app talks to now. After a wait, `place` tells whether it still is. */
import { createListeners } from "@/shared/state/store";
import { defaultApiBase } from "./serverAddress";

let cached: string | undefined;
const listeners = createListeners();

/** Asked for every event of a stream, so it reads no address anew. */
export const currentApiBase = (): string => cached ?? defaultApiBase();

export const subscribeApiBase = listeners.add;

/** Takes a normalised address. */
export function setCachedApiBase(url: string) {
  cached = url;
  listeners.tell();
}
