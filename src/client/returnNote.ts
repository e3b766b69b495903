/**
 * What the user needs again on coming back from a browser or a mail app: phones with little memory
 * end this app meanwhile. A note counts for some minutes, on the server for which it was made.
 */
import { secureStorage } from "@/platform/secureStorage";
import { isRecord } from "@/shared/records/recordOf";
import { currentApiBase } from "./server/apiBase";
import { clearStoredValue, writeStoredValue } from "./storedTexts";

const LASTS_MS = 600_000;

export function createReturnNote<T>(key: string, isValid: (value: unknown) => value is T) {
  return {
    keep: (value: T, lastsMs = LASTS_MS) => {
      const note = { server: currentApiBase(), endsAt: Date.now() + lastsMs, value };
      return writeStoredValue(key, JSON.stringify(note));
    },
    async read(): Promise<T | undefined> {
      try {
        const note: unknown = JSON.parse((await secureStorage.get(key)) ?? "");
        const isCurrent =
          isRecord(note) && note.server === currentApiBase() && Number(note.endsAt) > Date.now();
        return isCurrent && isValid(note.value) ? note.value : undefined;
      } catch {
        return undefined;
      }
    },
    forget: () => clearStoredValue(key),
  };
}
