/** Writes settings into an environment file and leaves the rest of it as its owner wrote it. */

const KEY = /^[A-Z][A-Z0-9_]*$/;
const VALUE = /^[A-Za-z0-9._:/@+-]{0,256}$/;
const ASSIGNMENT = /(\uFEFF?)[ \t]*(?:export[ \t]+)?([\w.-]+)[ \t]*(?:=[ \t]*|:[ \t]+)/y;

/** Throws, before anything is changed, when a key or a value could break the file. */
export function upsertEnvAssignments(
  text: string,
  values: Readonly<Record<string, string>>,
): string {
  const wanted = new Map(Object.entries(values));
  for (const [key, value] of wanted) {
    if (!KEY.test(key)) throw new Error(`Refusing to write the env key ${key}.`);
    if (!VALUE.test(value)) throw new Error(`Refusing to write the value of ${key}.`);
  }

  const lineEnd = text.includes("\r\n") ? "\r\n" : "\n";
  const { text: replaced, found } = replaceAssignments(text, wanted);
  const lines = replaced.split(/\r?\n/);
  const missing = [...wanted].filter(([key]) => !found.has(key));
  if (missing.length > 0) {
    while (lines.at(-1) === "") lines.pop();
    if (lines.length > 0) lines.push("");
    lines.push(...missing.map(([key, value]) => `${key}=${value}`));
  }
  const result = lines.join(lineEnd);
  return result.endsWith(lineEnd) ? result : result + lineEnd;
}

/** A quoted value can span lines, and what reads like an assignment inside of it is none. */
function replaceAssignments(text: string, wanted: ReadonlyMap<string, string>) {
  const found = new Set<string>();
  let result = "";
  let at = 0;
  while (at < text.length) {
    ASSIGNMENT.lastIndex = at;
    const [start = "", mark = "", key = ""] = ASSIGNMENT.exec(text) ?? [];
    const end = endOfLine(text, start ? endOfValue(text, at + start.length) : at);
    const value = wanted.get(key);
    if (value === undefined) {
      result += text.slice(at, end);
    } else {
      found.add(key);
      result += `${mark}${key}=${value}`;
    }
    const next = text.indexOf("\n", end) + 1 || text.length;
    result += text.slice(end, next);
    at = next;
  }
  return { text: result, found };
}

/** Behind the closing quote. A value that isn't quoted ends with its line. */
function endOfValue(text: string, start: number): number {
  const quote = text.charAt(start);
  if (!quote || !"'\"`".includes(quote)) return start;
  for (let at = start + 1; at < text.length; at++) {
    if (text.charAt(at) === "\\") at++;
    else if (text.charAt(at) === quote) return at + 1;
  }
  return start;
}

/** Before the line feed, and before a carriage return that belongs to it. */
function endOfLine(text: string, from: number): number {
  const lineFeed = text.indexOf("\n", from);
  if (lineFeed === -1) return text.length;
  return lineFeed > from && text.charAt(lineFeed - 1) === "\r" ? lineFeed - 1 : lineFeed;
}
