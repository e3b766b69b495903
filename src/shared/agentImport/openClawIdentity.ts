/** Reads who an OpenClaw agent is from its IDENTITY.md, a list of labels with their values. */

export interface OpenClawIdentity {
  name?: string;
  description?: string;
  /** What the file also says, and an import can't use. */
  unused: string[];
}

const DESCRIPTION_KEYS = ["theme", "creature", "vibe"];

/** Questions that stand where the user has answered nothing. */
const PLACEHOLDERS = new Set([
  "not set yet",
  "pick something you like",
  "ai? robot? familiar? ghost in the machine? something weirder?",
  "how do you come across? sharp? warm? chaotic? calm?",
  "your signature - pick one that feels right",
  "workspace-relative path, http(s) url, or data uri",
]);

export function parseOpenClawIdentity(text: string): OpenClawIdentity {
  const values = new Map<string, string>();
  for (const line of text.split(/\r\n?|\n/)) {
    const item = line
      .trim()
      .replace(/^-\s*/, "")
      .replace(/^([*_`]+)([A-Za-z]+:)\1/, "$2");
    const colon = item.indexOf(":");
    if (colon < 1) continue;
    const key = item.slice(0, colon).replace(/[*_`]/g, "").trim().toLowerCase();
    const value = readValue(item.slice(colon + 1));
    if (value && !values.has(key)) values.set(key, value);
  }
  const name = values.get("name");
  const description = DESCRIPTION_KEYS.map((key) => values.get(key)).find((value) => value);
  return {
    ...(name && { name }),
    ...(description && { description }),
    unused: ["Emoji", "Avatar"].filter((label) => values.has(label.toLowerCase())),
  };
}

function readValue(text: string): string | undefined {
  let value = text.trim();
  while (value.length > 2 && /^[*_`]/.test(value) && value.at(-1) === value.charAt(0)) {
    value = value.slice(1, -1).trim();
  }
  if (value.startsWith("(") && value.endsWith(")")) return undefined;
  const line = value.replace(/\s+/g, " ");
  return PLACEHOLDERS.has(line.replace(/[–—]/g, "-").toLowerCase()) ? undefined : line;
}
