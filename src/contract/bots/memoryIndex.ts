/** The index document with which every bot's memory begins. It can be emptied, never deleted. */

export const MEMORY_INDEX_PATH = "MEMORY.md";

export function initialBotMemory(title: string): string {
  return `# ${title}\n\n`;
}

/** True while a document holds nothing that the bot wrote: such documents are not shown. */
export function isEmptyBotMemory(document: { path: string; content: string }): boolean {
  const { path, content } = document;
  if (content.trim() === "") return true;
  if (path !== MEMORY_INDEX_PATH || !content.startsWith("# ")) return false;
  return content.indexOf("\n") === content.length - 2 && content.endsWith("\n\n");
}

export function isDeletableMemoryDocument(path: string): boolean {
  return path !== MEMORY_INDEX_PATH;
}
