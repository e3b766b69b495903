/** Reads YAML from outside: plain values only, and work that grows with the text's length. */
import { Lexer, parse } from "yaml";

/** Far more than any settings need. The parser calls itself for each level, and runs out of stack. */
const MAX_DEPTH = 40;

/** The parser looks through the whole tree for each alias. */
const MAX_ALIASES = 100;

/** Throws when the text can't be read, or has more tokens than the caller has time for. */
export function parseYaml(text: string, maxTokens = Number.POSITIVE_INFINITY): unknown {
  if (isTooMuch(text, maxTokens)) throw new Error("The text is too long or nested too deeply");
  return parse(text, {
    version: "1.2",
    schema: "core",
    customTags: [],
    resolveKnownTags: false,
    maxAliasCount: 20,
    logLevel: "error",
    // Comparing each key with all others, and drawing a picture for each error, would take a sly
    // text of 100 kB minutes.
    uniqueKeys: false,
    prettyErrors: false,
  });
}

/**
 * Counts open brackets, and the columns at which the lists and maps around each token begin. The
 * lexer reads one token after another, however deep they lie.
 */
function isTooMuch(text: string, maxTokens: number): boolean {
  let tokens = 0;
  let aliases = 0;
  const columns: number[] = [];
  let brackets = 0;
  let column = 0;
  let opensLevel = true;
  for (const token of new Lexer().lex(text)) {
    if (token === "[" || token === "{") brackets += 1;
    else if (token === "]" || token === "}") brackets = Math.max(brackets - 1, 0);
    const isIndicator = token === "-" || token === "?";
    if (brackets === 0 && (opensLevel || isIndicator) && token.trim() !== "") {
      while ((columns.at(-1) ?? -1) >= column) columns.pop();
      columns.push(column);
      opensLevel = isIndicator;
    }
    tokens += 1;
    if (token.startsWith("*")) aliases += 1;
    if (tokens > maxTokens || aliases > MAX_ALIASES) return true;
    if (brackets + columns.length > MAX_DEPTH) return true;
    const lineFeed = token.lastIndexOf("\n");
    column = lineFeed < 0 ? column + token.length : token.length - lineFeed - 1;
    if (lineFeed >= 0) opensLevel = true;
  }
  return false;
}
