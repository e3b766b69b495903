/** Keeps the secrets that a bot works with out of everything it says and stores. */
import { sanitizeUtf16ForJson } from "./jsonSafe";

type SecretValues = readonly (string | null | undefined)[];

const MARKER = "[redacted]";
const MIN_LINE_LENGTH = 16;

/** What is searched for. Long lines of a key count on their own, since they get quoted alone. */
function protectedValues(values: SecretValues): string[] {
  const secrets = values.filter((value) => typeof value === "string" && value !== "") as string[];
  const withLines = secrets.flatMap((secret) => {
    const lines = secret.split(/\r\n|\r|\n/).map((line) => line.trim());
    const isTelling = (line: string) => line.length >= MIN_LINE_LENGTH && !/\s/.test(line);
    return lines.length > 1 ? [secret, ...lines.filter(isTelling)] : [secret];
  });
  return [...new Set(withLines)];
}

interface Range {
  start: number;
  end: number;
}

/** Occurrences that overlap become one range, those that only touch do not. */
function addRange(ranges: Range[], { start, end }: Range): void {
  const last = ranges.at(-1);
  if (last && start < last.end) last.end = Math.max(last.end, end);
  else ranges.push({ start, end });
}

function rangesOf(secret: string, text: string): Range[] {
  const ranges: Range[] = [];
  for (let at = text.indexOf(secret); at >= 0; at = text.indexOf(secret, at + 1)) {
    addRange(ranges, { start: at, end: at + secret.length });
  }
  return ranges;
}

/** What of a text has to go, in text order. */
function redactedRanges(text: string, secrets: readonly string[]): Range[] {
  const found = secrets.flatMap((secret) => rangesOf(secret, text));
  const ranges: Range[] = [];
  for (const range of found.sort((a, b) => a.start - b.start)) addRange(ranges, range);
  return ranges;
}

export function redactSecrets(text: string, values: SecretValues): string {
  return redactSecretsAfter("", text, values);
}

/** Redacts text that continues what was said before, which may have ended within a secret. */
export function redactSecretsAfter(prefix: string, text: string, values: SecretValues): string {
  const whole = prefix + text;
  let out = "";
  let read = prefix.length;
  for (const { start, end } of redactedRanges(whole, protectedValues(values))) {
    if (end <= prefix.length) continue;
    out += whole.slice(read, start) + MARKER;
    read = end;
  }
  return out + whole.slice(read);
}

/**
 * Searches every text, number and member name of what the value is as JSON. What can't be read, say
 * because it is nested too deeply, could hold anything and counts as a secret.
 */
export function containsSecret(value: unknown, values: SecretValues): boolean {
  const secrets = protectedValues(values);
  if (secrets.length === 0) return false;
  const isSecret = (text: string) => secrets.some((secret) => text.includes(secret));
  const json = asJson(value);
  if (!json) return true;
  const left = [json.value];
  while (left.length > 0) {
    const next = left.pop();
    if (typeof next !== "object" || next === null) {
      if (next !== undefined && isSecret(String(next))) return true;
    } else {
      if (!Array.isArray(next) && Object.keys(next).some(isSecret)) return true;
      for (const member of Object.values(next)) left.push(member);
    }
  }
  return false;
}

/** Nothing for what can't be read. A function, for one, has no value as JSON. */
function asJson(value: unknown): { value?: unknown } | undefined {
  try {
    const text = JSON.stringify(value);
    return text === undefined ? {} : { value: JSON.parse(text) };
  } catch {
    return undefined;
  }
}

interface StreamingRedactor {
  /** Takes the next piece and gives what can be shown by now. */
  push(chunk: string): string;
  finish(): string;
  /** Drops what was taken and not shown yet. */
  skip(): void;
}

/** Redacts text that arrives in pieces. It holds back as much as a secret could still begin in. */
export function createStreamingRedactor(values: SecretValues): StreamingRedactor {
  const secrets = protectedValues(values);
  const holdBack = Math.max(1, ...secrets.map(({ length }) => length)) - 1;
  let held = "";
  /** How much of the held text belongs to a secret that already has its marker. */
  let covered = 0;

  function drain(end: number): string {
    let out = "";
    let read = covered;
    for (const range of redactedRanges(held, secrets)) {
      if (range.start >= end) break;
      if (range.start >= read) out += held.slice(read, range.start) + MARKER;
      read = Math.max(read, range.end);
    }
    out += held.slice(read, end);
    covered = Math.max(read - end, 0);
    held = held.slice(end);
    return out;
  }

  return {
    push(chunk) {
      held += chunk;
      const out = drain(Math.max(held.length - holdBack, 0));
      const isSplit = /[\uD800-\uDBFF]$/.test(out);
      if (!isSplit) return sanitizeUtf16ForJson(out);
      held = out.slice(-1) + held;
      return sanitizeUtf16ForJson(out.slice(0, -1));
    },
    finish: () => sanitizeUtf16ForJson(drain(held.length)),
    skip() {
      covered = held.length;
    },
  };
}
