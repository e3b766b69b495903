/** Writes a conversation into a chat as if it had been held some time ago. */
import type { Block, Bot } from "../world/records";
import type { Thread } from "../world/Thread";

export const MINUTE_MS = 60_000;
export const DAY_MS = 24 * 60 * MINUTE_MS;

export const ago = (ms: number) => new Date(Date.now() - ms).toISOString();

/** The user says it, unless it names a bot. */
export type Line = readonly [author: "user" | Bot, ...said: (string | Block)[]];

interface When {
  lastMinutesAgo: number;
  minutesApart?: number;
  isRead?: boolean;
}

export function talk(thread: Thread | undefined, lines: readonly Line[], when: When) {
  if (!thread) return;
  const { lastMinutesAgo, minutesApart = 2, isRead = false } = when;
  for (const [at, [author, ...said]] of lines.entries()) {
    const minutes = lastMinutesAgo + (lines.length - 1 - at) * minutesApart;
    thread.add({
      ...(author === "user" ? { role: "user" } : { role: "bot", botId: author.id }),
      createdAt: ago(minutes * MINUTE_MS),
      blocks: said.map((part) => (typeof part === "string" ? { kind: "text", text: part } : part)),
    });
  }
  if (isRead) thread.readThrough = thread.cursor;
}
