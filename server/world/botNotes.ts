/** What a bot keeps between its runs: its open work, and the documents that it remembers by. */
import type { MemoryDocument, ScratchpadItem } from "@/contract/bots/memory";
import { initialBotMemory, MEMORY_INDEX_PATH } from "@/contract/bots/memoryIndex";
import { type Bot, newId, now } from "./records";

interface Notes {
  work: ScratchpadItem[];
  memory: MemoryDocument[];
}

const notes = new WeakMap<Bot, Notes>();

export function notesOf(bot: Bot): Notes {
  const held = notes.get(bot) ?? { work: [], memory: [] };
  if (!notes.has(bot)) {
    notes.set(bot, held);
    remember(bot, MEMORY_INDEX_PATH, initialBotMemory(bot.name));
  }
  return held;
}

/** Replaces what the document held before. */
export function remember(bot: Bot, path: string, content: string) {
  const { memory } = notesOf(bot);
  const known = memory.find((document) => document.path === path);
  if (known) return void Object.assign(known, { content, updatedAt: now() });
  const about = { scope: "bot" as const, botId: bot.id, revision: 1, updatedAt: now() };
  memory.push({ id: newId(), path, content, ...about });
}

type NewWork = Pick<ScratchpadItem, "title" | "notes" | "status">;

/** The newest comes first. */
export function addWork(bot: Bot, work: NewWork): ScratchpadItem {
  const item = { ...work, id: newId(), botId: bot.id, createdAt: now(), updatedAt: now() };
  notesOf(bot).work.unshift(item);
  return item;
}
