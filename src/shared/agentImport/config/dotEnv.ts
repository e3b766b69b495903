/** Reads the environment file of another agent tool. */

export interface DotEnvEntry {
  value: string;
  /** As the file writes it, with its quotes. */
  literal: string;
}

const ASSIGNMENT = /^\s*(?:export\s+)?([A-Za-z_][A-Za-z0-9_]*)\s*=/;

/** A later assignment replaces an earlier one, in the earlier one's place. */
export function readDotEnv(text: string): Map<string, DotEnvEntry> {
  const entries = new Map<string, DotEnvEntry>();
  for (const line of text.split(/\r?\n/)) {
    const assignment = ASSIGNMENT.exec(line);
    if (assignment?.[1]) entries.set(assignment[1], readValue(line.slice(assignment[0].length)));
  }
  return entries;
}

export function parseDotEnv(text: string): Map<string, string> {
  return new Map([...readDotEnv(text)].map(([name, { value }]) => [name, value]));
}

function readValue(text: string): DotEnvEntry {
  const raw = text.trim();
  const end = closingQuote(raw);
  if (end !== undefined) return { value: raw.slice(1, end), literal: raw.slice(0, end + 1) };
  const comment = raw.search(/\s#/);
  const value = comment === -1 ? raw : raw.slice(0, comment).trimEnd();
  return { value, literal: value };
}

/** The first quote after which only a comment follows. */
function closingQuote(raw: string): number | undefined {
  const quote = raw.charAt(0);
  if (quote !== '"' && quote !== "'") return undefined;
  const onlyComment = /\s*(?:#|$)/y;
  for (let at = 1; at < raw.length; at++) {
    if (quote === '"' && raw.charAt(at) === "\\") {
      at++;
    } else if (raw.charAt(at) === quote) {
      onlyComment.lastIndex = at + 1;
      if (onlyComment.test(raw)) return at;
    }
  }
  return undefined;
}
