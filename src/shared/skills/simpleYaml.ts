/**
 * The small part of YAML in which a SKILL.md says what it is called and what it is for.
 * Maps keep keys such as `__proto__`, and keep them in order.
 */

export type FrontMatterScalar = string | number | boolean;
/**
 * One level deep at most: lists and maps hold scalars.
 */
export type FrontMatterValue =
  FrontMatterScalar | readonly FrontMatterScalar[] | ReadonlyMap<string, FrontMatterScalar>;
export type FrontMatter = Map<string, FrontMatterValue>;

interface Entry {
  key: string;
  value: string;
}

/**
 * No blank is needed after the colon: a:b is key a with value b.
 */
const KEY = /^([A-Za-z_][A-Za-z0-9_-]*):/;
/**
 * Size and sign may come in either order, as in |2- and |-2, which is why there are four groups. A
 * blank after the header keeps it from matching.
 */
const BLOCK_HEADER = /^[|>](?:([1-9]\d*)([+-]?)|([+-])([1-9]\d*)?)?$/;
const NEEDS_QUOTES = /^$|[\n#{}[\],&*?|>!%@`]|: |^\s|\s$|^["']/;

/** Throws an error that names the line it can't read. */
export function parseSimpleYamlObject(text: string): FrontMatter {
  const lines = text.split(/\r?\n/);
  const result: FrontMatter = new Map();
  let at = 0;
  while (at < lines.length) {
    const line = lines[at++] ?? "";
    if (isBlank(line) || line.trimStart().startsWith("#")) continue;
    if (isIndented(line)) throw new Error("Unexpected indented frontmatter line without a key.");
    const entry = parseEntry(line);
    if (!entry) throw new Error(`Invalid frontmatter line: ${line}`);

    if (BLOCK_HEADER.test(entry.value)) {
      // Blank lines belong to the block, even at its end, where a + header keeps them.
      const end = endOf(lines, at, (next) => isBlank(next) || isIndented(next));
      result.set(entry.key, decodeYamlBlockScalar(lines.slice(at, end), entry.value));
      at = end;
    } else if (entry.value) {
      result.set(entry.key, parseValue(entry.value));
    } else {
      // Nothing follows the colon, so the value is on the lines below. If there are none, it is
      // empty text.
      const nested = parseNested(lines, at);
      result.set(entry.key, nested.value);
      at = nested.end;
    }
  }
  return result;
}

export function parseYamlScalar(text: string): FrontMatterScalar {
  const scalar = text.trim();
  const isWrappedIn = (quote: string) =>
    scalar.length >= 2 && scalar.startsWith(quote) && scalar.endsWith(quote);
  // Double quotes are read as JSON. Text such as "a" or "b", which as a whole is not valid JSON,
  // just loses its outer quotes.
  if (isWrappedIn('"')) return parseJsonText(scalar) ?? scalar.slice(1, -1);
  if (isWrappedIn("'")) return scalar.slice(1, -1).replaceAll("''", "'");
  if (scalar === "true" || scalar === "false") return scalar === "true";
  // 007 becomes 7 and -1.50 becomes -1.5, while 1e3 and +1 stay text.
  return /^-?\d+(\.\d+)?$/.test(scalar) ? Number(scalar) : scalar;
}

/** The text of a `|` or `>` block, whose lines follow its header. */
export function decodeYamlBlockScalar(lines: readonly string[], header: string): string {
  const [, size, sign, signFirst, sizeAfter] = BLOCK_HEADER.exec(header) ?? [];
  const indentation = Number(size ?? sizeAfter ?? commonIndentation(lines));
  const content = lines.map((line) => {
    if (isBlank(line)) return "";
    // A line indented less than the block loses just the spaces it has, not its first letters.
    return leadingSpaces(line) < indentation ? line.trimStart() : line.slice(indentation);
  });
  const text = (header.startsWith(">") ? fold(content) : content).join("\n");
  const bare = withoutFinalLineFeeds(text);
  const chomping = sign || signFirst;
  if (chomping === "-") return bare;
  if (chomping === "+") {
    // Empty lines at the end add a line feed each to the one that closes the text. For a, b and
    // two empty lines this is 4 - (1 + 1) = 2, so three in all.
    const emptyAtEnd = content.length - (content.findLastIndex((line) => line !== "") + 1);
    return `${bare}\n${"\n".repeat(emptyAtEnd)}`;
  }
  // An empty block stays empty and gets no line feed.
  return bare && `${bare}\n`;
}

/** One key with its value, on as many lines as it needs. */
export function formatYamlLine(key: string, value: FrontMatterValue): string {
  if (typeof value !== "object") {
    const block = typeof value === "string" ? formatBlock(value) : undefined;
    return `${key}: ${block ?? formatInline(value)}`;
  }
  if (value instanceof Map) {
    const entries = [...value].map(([name, scalar]) => `  ${name}: ${formatInline(scalar)}`);
    return [`${key}:`, ...entries].join("\n");
  }
  const items = [...value] as FrontMatterScalar[];
  // Between brackets every comma separates, and a truth value would come back as text.
  if (items.some((item) => typeof item === "boolean" || String(item).includes(","))) {
    return [`${key}:`, ...items.map((item) => `  - ${formatInline(item)}`)].join("\n");
  }
  // Quotes keep a text such as 007 from coming back as a number.
  return `${key}: [${items.map((item) => JSON.stringify(String(item))).join(", ")}]`;
}

function parseEntry(line: string): Entry | undefined {
  const key = KEY.exec(line)?.[1];
  return key === undefined ? undefined : { key, value: line.slice(key.length + 1).trimStart() };
}

function parseValue(text: string): FrontMatterValue {
  if (!text.startsWith("[") || !text.endsWith("]")) return parseYamlScalar(text);
  // Commas split before quotes are looked at. Empty pieces are dropped below, so [] gives an empty
  // list.
  const items = text.slice(1, -1).split(",").map(parseYamlScalar);
  return items.filter((item) => item !== "");
}

/** The indented list or map below a key. With both kinds of lines, the last line decides. */
function parseNested(lines: readonly string[], start: number) {
  const items: FrontMatterScalar[] = [];
  const entries = new Map<string, FrontMatterScalar>();
  let value: FrontMatterValue = "";
  let end = start;
  // An empty line ends the nesting, and the end of the text reads as one.
  for (; isIndented(lines[end] ?? ""); end++) {
    const line = (lines[end] ?? "").trimStart();
    const entry = parseEntry(line);
    if (/^-\s/.test(line)) {
      items.push(parseYamlScalar(line.slice(1)));
      value = items;
    } else if (entry) {
      entries.set(entry.key, parseYamlScalar(entry.value));
      value = entries;
    } else {
      // The end stays at this line, so the main loop meets it next and throws unless it is blank
      // or a comment.
      break;
    }
  }
  return { value, end };
}

function formatInline(value: FrontMatterScalar): string {
  if (typeof value !== "string") return String(value);
  // Text is left bare when it reads back as text; 007 and true would change their type and get
  // quotes.
  const isPlain = !NEEDS_QUOTES.test(value) && typeof parseYamlScalar(value) === "string";
  return isPlain ? value : JSON.stringify(value);
}

/** A text of several lines, or with a colon in it, as lines of its own. */
function formatBlock(text: string): string | undefined {
  if (!text.includes("\n") && !text.includes(": ")) return undefined;
  const bare = withoutFinalLineFeeds(text);
  const lineFeeds = text.length - bare.length;
  // Three final line feeds give |+ with two empty lines, because |+ brings the first line feed
  // itself.
  const header = lineFeeds === 0 ? "|-" : lineFeeds === 1 ? "|" : "|+";
  const emptyAtEnd = Array<string>(Math.max(lineFeeds - 1, 0)).fill("");
  const lines = [...bare.split("\n"), ...emptyAtEnd].map((line) => `  ${line}`);
  // A block forgets, for instance, that its first line was indented. Quotes don't.
  const comesBack = !text.includes("\r") && decodeYamlBlockScalar(lines, header) === text;
  // Without a block, formatYamlLine falls back to formatInline, whose quotes keep such text whole.
  return comesBack ? [header, ...lines].join("\n") : undefined;
}

/** Lines become sentences: only empty and indented lines still break the text. */
function fold(lines: readonly string[]): string[] {
  // The lines a, b, an empty one and c become "a b", an empty one and "c".
  const folded: string[] = [];
  let run: string[] = [];
  const endRun = () => {
    if (run.length > 0) folded.push(run.join(" "));
    run = [];
  };
  for (const line of lines) {
    if (line !== "" && !line.startsWith(" ")) {
      run.push(line);
    } else {
      endRun();
      folded.push(line);
    }
  }
  endRun();
  return folded;
}

/**
 * The 0 at the start stands for no count yet: 4, 2 and 6 give 2, and a block of blank lines gives
 * 0.
 */
function commonIndentation(lines: readonly string[]): number {
  return lines
    .filter((line) => !isBlank(line))
    .map(leadingSpaces)
    .reduce((least, count) => (least === 0 || count < least ? count : least), 0);
}

function parseJsonText(text: string): string | undefined {
  try {
    const value: unknown = JSON.parse(text);
    return typeof value === "string" ? value : undefined;
  } catch {
    return undefined;
  }
}

function endOf(lines: readonly string[], start: number, belongs: (line: string) => boolean) {
  let end = start;
  while (end < lines.length && belongs(lines[end] ?? "")) end++;
  return end;
}

function withoutFinalLineFeeds(text: string): string {
  let end = text.length;
  // Empty text needs no check: index -1 yields undefined and ends the loop.
  while (text[end - 1] === "\n") end--;
  return text.slice(0, end);
}

const isBlank = (line: string) => line.trim() === "";
const isIndented = (line: string) => /^\s/.test(line);
/**
 * Tabs don't count here, though isIndented accepts them.
 */
const leadingSpaces = (line: string) => line.length - line.replace(/^ +/, "").length;
