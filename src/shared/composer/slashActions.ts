/** What the composer offers after a "/", beside the skills. */

/** Labels are shown through the translation function. */
export const SLASH_ACTIONS = [
  { id: "chat-settings", label: "Chat Settings" },
  { id: "settings-general", label: "Settings: General" },
] as const;

const DESCRIPTION_LENGTH = 72;

/** A skill's description on one line. Its length counts characters, as people do. */
export function truncateSlashDescription(text: string, longest = DESCRIPTION_LENGTH): string {
  const line = text.replace(/\s+/g, " ").trim();
  const characters = [...line];
  if (characters.length <= longest) return line;
  return `${characters
    .slice(0, longest - 1)
    .join("")
    .trimEnd()}…`;
}
