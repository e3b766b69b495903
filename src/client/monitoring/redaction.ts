/**
 * Takes secrets and personal details out of whatever leaves the device for monitoring. Error texts
 * come from anywhere and of any length, so each pass reads them once.
 */

const REDACTED = "[Redacted]";

export function redactSensitiveText(text: string): string {
  return [
    withoutHeaderValues,
    withoutEmails,
    withoutJsonSecrets,
    withoutBearers,
    withoutNamedSecrets,
    withoutCodes,
    withoutKeys,
    withoutHomeFolders,
  ].reduce((kept, pass) => pass(kept), text);
}

const HEADER_COMPLAINT = "Headers.append: ";
const HEADER_VERDICT = " is an invalid header value.";

/** An HTTP client that refuses a header quotes all of it. The text may be cut before its end. */
function withoutHeaderValues(text: string): string {
  let kept = "";
  let from = 0;
  for (
    let at = text.indexOf(HEADER_COMPLAINT);
    at >= 0;
    at = text.indexOf(HEADER_COMPLAINT, from)
  ) {
    const start = at + HEADER_COMPLAINT.length;
    const quote = ['"', '\\"'].find((mark) => text.startsWith(mark, start));
    kept += text.slice(from, start);
    from = start;
    if (!quote) continue;
    const closing = quote + HEADER_VERDICT;
    const end = text.indexOf(closing, start + quote.length);
    kept += quote + REDACTED + closing;
    from = end < 0 ? text.length : end + closing.length;
  }
  return kept + text.slice(from);
}

const MAILBOX_CHARACTER = /[\w.%+-]/;
const DOMAIN = /[a-z0-9.-]+\.[a-z]{2,}(?!\w)/iy;

/** Looks around each "@": a pattern that looked for what stands before one would start over. */
function withoutEmails(text: string): string {
  let kept = "";
  let from = 0;
  for (let at = text.indexOf("@"); at >= 0; at = text.indexOf("@", at + 1)) {
    let start = at;
    while (start > from && MAILBOX_CHARACTER.test(text.charAt(start - 1))) start -= 1;
    while (start < at && !/\w/.test(text.charAt(start))) start += 1;
    DOMAIN.lastIndex = at + 1;
    if (start === at || !DOMAIN.test(text)) continue;
    kept += text.slice(from, start) + REDACTED;
    from = DOMAIN.lastIndex;
  }
  return kept + text.slice(from);
}

/** JSON may itself be quoted in JSON: then backslashes stand before each of its quotes. */
const JSON_NAME = /(?<!\\)(\\*")([\w-]+)\1\s*:\s*\1/g;
const SECRET_MEMBER =
  /password|passwd|secret|token|authorization|api[_-]?key|email|cookie|credential/i;

function withoutJsonSecrets(text: string): string {
  let kept = "";
  let from = 0;
  for (const { 0: found, 1: quote = "", 2: name = "", index } of text.matchAll(JSON_NAME)) {
    if (index < from || !SECRET_MEMBER.test(name)) continue;
    const member = [name, REDACTED].map((part) => quote + part + quote).join(":");
    kept += text.slice(from, index) + member;
    from = endOfJsonText(text, index + found.length, quote.length - 1);
  }
  return kept + text.slice(from);
}

/**
 * Each quoting doubles the backslashes, so the last quote has as many before it as the first one,
 * after those that come in pairs. A text that was cut within a secret ends there.
 */
function endOfJsonText(text: string, start: number, backslashes: number): number {
  const quotes = /(?<!\\)(\\*)"/g;
  quotes.lastIndex = start;
  for (let found = quotes.exec(text); found; found = quotes.exec(text)) {
    const before = found[1]?.length ?? 0;
    if (before % (2 * (backslashes + 1)) === backslashes) return quotes.lastIndex;
  }
  return text.length;
}

const withoutBearers = (text: string) =>
  text.replace(/\bBearer\s+[^\s"',;&]+/gi, `Bearer ${REDACTED}`);

const SECRET_NAME = /password|secret|token|authorization|api[_-]?key/i;
const SECRET_VALUE = /\s*(?:(?:basic|bearer|digest|token)\s+)?\S+/iy;

function withoutNamedSecrets(text: string): string {
  const names = /\b(api-key|\w+)\s*[:=]/gi;
  let kept = "";
  let from = 0;
  for (let named = names.exec(text); named; named = names.exec(text)) {
    const [, name = ""] = named;
    if (!SECRET_NAME.test(name)) continue;
    SECRET_VALUE.lastIndex = names.lastIndex;
    if (!SECRET_VALUE.test(text)) continue;
    kept += `${text.slice(from, named.index)}${name}=${REDACTED}`;
    from = SECRET_VALUE.lastIndex;
    names.lastIndex = from;
  }
  return kept + text.slice(from);
}

/** A sign-in elsewhere comes back with a code that is as good as a password for a moment. */
const withoutCodes = (text: string) => text.replace(/([?&#]code=)[^\s"'&#]+/gi, `$1${REDACTED}`);

const ISSUED_KEY = /\b(?:sk-[\w-]{8,}|[sr]k_[A-Za-z0-9]+)\b/g;

/**
 * Three parts with dots between them, of which the first begins like a JSON record in base64. The
 * others may be missing, so that each such beginning is read once.
 */
const SIGNED_TOKEN = /\beyJ[\w-]*(\.[\w-]+\.[\w-]+)?/g;

const withoutKeys = (text: string) =>
  text
    .replace(ISSUED_KEY, REDACTED)
    .replace(SIGNED_TOKEN, (begun, rest?: string) => (rest ? REDACTED : begun));

const WINDOWS_HOME = /[a-z]:[\\/]users[\\/](?:(?![a-z]:[\\/])[^\\/\r\n])+/gi;
const UNIX_HOME = /\/(?:Users|home)\/[^/\s]+/g;
const withoutHomeFolders = (text: string) =>
  text.replace(WINDOWS_HOME, "[user]").replace(UNIX_HOME, "/[user]");

const SENSITIVE_KEYS = new Set([
  "email",
  "prompt",
  "message",
  "messages",
  "body",
  "content",
  "text",
  "blocks",
  "parts",
  "input",
  "output",
  "stdout",
  "stderr",
  "arguments",
  "transcript",
  "completion",
  "html",
  "markdown",
  "query",
  "rawheaders",
  "headers",
  "passwd",
  "api_key",
]);
const SENSITIVE_FRAGMENT = /password|secret|token|authorization|cookie|credential|apikey/;
const TOKEN_COUNTS = ["requestedmaxtokens", "effectivemaxtokens"];

/** Finds also names such as OPENAI_API_KEY: underscores hide no fragment. */
export function shouldRedactKey(key: string, value: unknown): boolean {
  const name = key.toLowerCase().replace(/[^a-z0-9_]/g, "");
  const letters = name.replaceAll("_", "");
  const isCount = Number.isSafeInteger(value) && (value as number) >= 0;
  if (TOKEN_COUNTS.includes(letters) && isCount) return false;
  return SENSITIVE_KEYS.has(name) || SENSITIVE_FRAGMENT.test(letters);
}

/** A copy of any value without its secrets. */
export const redactBindings = (value: unknown): unknown => redactValue(value, new WeakSet());

export function redactValue(value: unknown, met: WeakSet<object>): unknown {
  if (typeof value === "string") return redactSensitiveText(value);
  if (typeof value !== "object" || value === null) return value;
  if (met.has(value)) return "[Circular]";
  met.add(value);
  if (Array.isArray(value)) return value.map((item) => redactValue(item, met));
  if (value instanceof Date) return value;
  if (value instanceof Error) return redactedError(value, met);
  return Object.fromEntries(
    Object.entries(value).map(([key, member]) => [
      key,
      shouldRedactKey(key, member) ? REDACTED : redactValue(member, met),
    ]),
  );
}

function redactedError({ name, message, stack, cause }: Error, met: WeakSet<object>) {
  return {
    name: name || "Error",
    message: redactSensitiveText(message),
    ...(stack && { stack: redactSensitiveText(stack) }),
    ...(cause !== undefined && cause !== null && { cause: redactValue(cause, met) }),
  };
}
