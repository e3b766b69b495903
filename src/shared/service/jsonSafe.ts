/** Makes text from anywhere fit to be stored as JSON: no NUL characters, no half characters. */

const REPLACEMENT = "\uFFFD";

const PAIR_OR_HALF = /[\uD800-\uDBFF][\uDC00-\uDFFF]|[\uD800-\uDFFF]/g;

export function sanitizeUtf16ForJson(text: string): string {
  return text
    .replace(PAIR_OR_HALF, (found) => (found.length === 2 ? found : REPLACEMENT))
    .replaceAll("\0", REPLACEMENT);
}

/** A copy with every text and member name made safe. Names that become alike are numbered. */
export function sanitizeJsonValue(value: unknown): unknown {
  if (typeof value === "string") return sanitizeUtf16ForJson(value);
  if (Array.isArray(value)) return value.map(sanitizeJsonValue);
  if (typeof value !== "object" || value === null) return value;
  const uses = new Map<string, number>();
  const members = Object.entries(value).map(([name, member]) => {
    const safe = sanitizeUtf16ForJson(name);
    const use = (uses.get(safe) ?? 0) + 1;
    uses.set(safe, use);
    return [use === 1 ? safe : `${safe}#${use}`, sanitizeJsonValue(member)] as const;
  });
  // Unlike an assignment, this gives no name a special meaning.
  return Object.fromEntries(members);
}
