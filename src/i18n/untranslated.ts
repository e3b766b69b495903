/** Finds what was left in English in the one table that has to be complete. */

export const PT_BR_KEPT_IN_ENGLISH: ReadonlySet<string> = new Set([
  "{0} GB",
  "{0} KB",
  "{0} MB",
  "{0} TB",
  "{size} B",
  "OTA {id}",
  "OTA {id}, {date}",
  "OTA · {id}",
  "OTA · {id} · {date}",
  "Admin",
  "Apps",
  "Auto",
  "Bearer",
  "bot",
  "Bot",
  "Bots",
  "Chats",
  "Control",
  "Cron",
  "Design",
  "Docker",
  "Embeddings",
  "Endpoint",
  "Escape",
  "Feedback",
  "Link",
  "Manual",
  "Marketing",
  "Normal",
  "OAuth",
  "Offline",
  "Ollama Cloud",
  "Online",
  "OK",
  "Original",
  "Persona",
  "Plugin",
  "Plugins",
  "Tuvi",
  "Tuvi Cloud",
  "Pull request",
  "Site",
  "Status",
  "Tab",
  "Terminal",
  "Tokens",
  "Webhook",
  "Lista de espera",
  "Avisar todos que abrimos",
]);

const hasWords = (key: string) => /[A-Za-z\u00C0-\u00FF]/.test(key.replace(/\{[^}]*\}/g, ""));

const isSameEverywhere = (key: string) =>
  !hasWords(key) ||
  PT_BR_KEPT_IN_ENGLISH.has(key) ||
  key.includes("://") ||
  // The example of an API key.
  key.startsWith("sk-");

export const untranslatedPtBr = (entries: Iterable<readonly [key: string, text: string]>) =>
  [...entries]
    .filter(([key, text]) => !isSameEverywhere(key) && (!text.trim() || text === key))
    .map(([key]) => key);
