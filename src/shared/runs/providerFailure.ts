/**
 * Reads what a model provider answered when it refused: often an HTTP status and a JSON body,
 * sometimes a body inside a body, sometimes a bare sentence. The order of the tests in `judge`
 * carries their meaning. Patterns over the text are bounded, because it comes from outside.
 */
import { providerQuotaResetAt, type RunErrorKind } from "@/contract/thread/runValues";
import { isRecord } from "../records/recordOf";
import {
  MODEL_CONTEXT_TOO_SMALL_ERROR,
  MODEL_OUTPUT_LIMIT_ERROR,
  PROVIDER_ERROR,
  RUN_ERROR_LIMIT_MESSAGES,
} from "./runErrorTexts";

export type LimitKind = keyof typeof RUN_ERROR_LIMIT_MESSAGES;
export type LimitPeriod = keyof (typeof RUN_ERROR_LIMIT_MESSAGES)["key"];

export interface Judgement {
  /** An English template that may name `{provider}`. */
  summary: string;
  kind?: RunErrorKind;
  period?: LimitPeriod;
  recovery?: "model" | "connection";
  resetAt?: number;
  service?: true;
}

type Json = Record<string, unknown>;

export interface ProviderFailure {
  /** The whole trimmed text. */
  text: string;
  message: string;
  /** Everything that may hold a telling word, in one line. */
  haystack: string;
  status: number | undefined;
  code: unknown;
  param: unknown;
  metadata: Json;
}

export function readProviderFailure(text: string): ProviderFailure {
  const prefix =
    /^[^\n():]{1,60} API error \((\d{3})\):\s*/.exec(text) ?? /^(\d{3})(?:\s*:\s*|\s+)/.exec(text);
  const rest = prefix ? text.slice(prefix[0].length) : text;
  const body = objectFrom(rest) ?? {};
  const error = innermostError(body);
  const message = typeof error.message === "string" ? error.message : rest;
  const metadata = plainObject(error.metadata) ?? plainObject(body.metadata) ?? {};
  const haystack = [
    message,
    JSON.stringify(metadata),
    JSON.stringify(error.details ?? ""),
    ...[error.type, error.code, error.status, error.param].map((value) => asText(value)),
  ].join(" ");
  const statuses = [prefix?.[1], body.status, body.code, error.code, error.httpCode];
  const denied = /^AccessDeniedException\b/.test(text) ? 403 : undefined;
  return {
    text,
    message,
    haystack,
    status: statuses.map(httpStatus).find((status) => status !== undefined) ?? denied,
    code: error.code,
    param: error.param,
    metadata,
  };
}

/** A provider's gateway may hold the provider's own answer as text in its message. */
function innermostError(body: Json): Json {
  const error = filledObject(body.error) ?? body;
  const inner = typeof error.message === "string" ? objectFrom(error.message) : undefined;
  return filledObject(inner?.error) ?? error;
}

function objectFrom(text: string): Json | undefined {
  if (!text.trimStart().startsWith("{")) return undefined;
  try {
    return plainObject(JSON.parse(text));
  } catch {
    return undefined;
  }
}

const plainObject = (value: unknown): Json | undefined => (isRecord(value) ? value : undefined);

function filledObject(value: unknown): Json | undefined {
  const object = plainObject(value);
  return object && Object.keys(object).length > 0 ? object : undefined;
}

const asText = (value: unknown) =>
  typeof value === "object" && value !== null ? JSON.stringify(value) : String(value ?? "");

function httpStatus(value: unknown): number | undefined {
  if (typeof value !== "number" && (typeof value !== "string" || !value.trim())) return undefined;
  const status = Number(value);
  return Number.isInteger(status) && status >= 100 && status <= 599 ? status : undefined;
}

const RATE = /rate[_ -]limit|too many requests|resource[_ ]?exhausted|request limit reached/i;
const PROVIDER_BILLING =
  /insufficient[_ ](?:quota|balance)|credit|funds|spend|budget|billing|openrouter_key_limit/i;
const PER_MINUTE = /\b(?:rpm|tpm)\b/i;
const LIMIT = new RegExp(
  [
    String.raw`\b(?:daily|weekly|monthly|usage)[\s\S]{0,30}?limit`,
    String.raw`\b(?:quota|insufficient[_ ](?:quota|credits?|funds|balance)|credit[_ ]balance)\b`,
    String.raw`\b(?:no|out of|more) credits?\b`,
    String.raw`(?:key|credit|spend|spending|budget|billing)[\s\S]{0,40}?(?:limit|exceed|exhaust|insufficient)`,
    String.raw`(?:limit|insufficient)[\s\S]{0,30}?(?:credit|spend|budget)`,
  ].join("|"),
  "i",
);
const CONTEXT =
  /context[_ -](?:length|size|window)|maximum context|exceeds the model context|prompt is too long|too many tokens|request too large/i;
const KEY_FAILURE =
  /(?:invalid|incorrect)[_ -](?:api[_ -])?key|api[_ -]?key[_ -](?:invalid|expired)|authentication_error|authentication token (?:has|is) expired|invalidated oauth token/i;
const MODEL_MISSING = /model[_ -]not[_ -](?:found|supported)/i;
const MODEL_UNAVAILABLE = [
  /^(?:unsupported|unknown|unrecognized)[_ -]model\b(?![ :]+(?:parameter|field|option|setting)s?\b)/i,
  /\bmodel\b(?:(?!\.\s)[\s\S]){0,80}?(?:not found|does not exist|unavailable|not available|not supported|isn['’]t supported|is deprecated|has been deprecated|does not support|doesn['’]t support)/i,
  /not supported (?:with|by|for) (?:this|the) model/i,
  /^feature 'tool calls' is not (?:currently )?supported/i,
];
const OVERLOADED = /overload|over capacity|temporarily unavailable|service unavailable/i;
const UNREACHABLE =
  /ECONNREFUSED|connection refused|ENOTFOUND|getaddrinfo|EHOSTUNREACH|ENETUNREACH|EAI_AGAIN/i;
const TIMEOUT =
  /timed?[_ -]?out|ETIMEDOUT|stream ended|\bterminated\b|socket hang up|ECONNRESET|connection reset|fetch failed|network error/i;
const OUTPUT_LIMIT_PARAMS = ["max_tokens", "max_completion_tokens", "max_output_tokens"];
const UNUSABLE_OUTPUT =
  /^(?:Provider finish_reason: |Provider stopped with: |Unhandled stop reason: |Provider returned an empty response|Failed to parse tool call arguments as JSON|Tool call validation failed|The model refused to complete the request|This request (?:triggered restrictions on [^\n.]{1,80} and )?was blocked (?:under|as it seems to violate) Anthropic's )/;
const CUT_OUTPUT = /cut ?off by (?:max_tokens|max_completion_tokens|max_output_tokens)/i;

export const REJECTED_KEY = "{provider} rejected the API key. Check your connection settings.";

const RATE_LIMITED: Judgement = {
  summary: "{provider} is rate limiting requests. Try again shortly.",
  kind: "rate",
  service: true,
};

export function judgeProviderFailure(failure: ProviderFailure, now: number): Judgement {
  const { text, message, haystack, status, code, param } = failure;
  const quotaResetAt = status === 429 ? providerQuotaResetAt(text, now) : undefined;
  const paidFor = PROVIDER_BILLING.test(haystack) && !PER_MINUTE.test(haystack);
  const rateLimited = status === 429 || RATE.test(haystack);

  if (status !== 413 && quotaResetAt === undefined && rateLimited && !paidFor) return RATE_LIMITED;
  if (status === 402 || quotaResetAt !== undefined || LIMIT.test(haystack)) {
    return judgeLimit(failure, quotaResetAt, now);
  }
  if (typeof param === "string" && OUTPUT_LIMIT_PARAMS.includes(param)) {
    return { summary: MODEL_CONTEXT_TOO_SMALL_ERROR, kind: "context", recovery: "model" };
  }
  if (status === 413 || CONTEXT.test(haystack)) {
    const summary =
      "This conversation is too long for the model. Retrying won't help. Start a new chat or shorten your message.";
    return { summary, kind: "context" };
  }
  if (status === 429) return RATE_LIMITED;

  const namesKey = /auth|unauthorized|invalid|key/i.test(haystack);
  if (status === 401 || ((status === 403 || KEY_FAILURE.test(haystack)) && namesKey)) {
    return { summary: REJECTED_KEY, kind: "auth", recovery: "connection", service: true };
  }
  if (status === 403 || code === "model_terms_required") {
    const summary = "{provider} denied access to this model.";
    return { summary, kind: "access", recovery: "model", service: true };
  }
  const unavailable =
    (status === undefined || status < 500) &&
    MODEL_UNAVAILABLE.some((wording) => wording.test(message));
  if (
    status === 404 ||
    status === 410 ||
    param === "model" ||
    MODEL_MISSING.test(haystack) ||
    unavailable
  ) {
    const summary = "{provider} can't run this model.";
    return { summary, kind: "model", recovery: "model", service: true };
  }
  if ([502, 503, 529].includes(status ?? 0) || OVERLOADED.test(haystack)) {
    const summary = "{provider} is overloaded right now. Try again in a moment.";
    return { summary, service: true };
  }
  if (/^connection error\.?$/i.test(message.trim()) || UNREACHABLE.test(haystack)) {
    const summary = "{provider} couldn't be reached. Check that it's running.";
    return { summary, service: true };
  }
  if (status === 408 || status === 504 || TIMEOUT.test(haystack)) {
    return { summary: "{provider} took too long to respond. Try again.", service: true };
  }
  const unusable = [text, message].some((each) => UNUSABLE_OUTPUT.test(each));
  if (text === MODEL_OUTPUT_LIMIT_ERROR || unusable || CUT_OUTPUT.test(message)) {
    const summary = "The model returned an unusable response. Try again.";
    return { summary, kind: "output", recovery: "model" };
  }
  return { summary: PROVIDER_ERROR };
}

function judgeLimit(
  failure: ProviderFailure,
  quotaResetAt: number | undefined,
  now: number,
): Judgement {
  const kind = limitKind(failure);
  const period = limitPeriod(failure.message);
  const resetAt = namedReset(failure, now) ?? quotaResetAt;
  return {
    summary: RUN_ERROR_LIMIT_MESSAGES[kind][period],
    kind,
    period,
    recovery: kind === "key" ? "connection" : "model",
    ...(resetAt !== undefined && { resetAt }),
    service: true,
  };
}

function limitKind({ metadata, haystack }: ProviderFailure): LimitKind {
  const source = typeof metadata.limit_source === "string" ? metadata.limit_source : "";
  const namesKey = /key[_ ]limit|\bkey\b[^.]{0,30}?\blimit\b/i.test(haystack);
  if (source ? source.includes("key_limit") : namesKey) return "key";
  return /credit|insufficient_quota|free[_ -]tier/i.test(haystack) ? "credit" : "spending";
}

const PERIOD =
  /\b(daily|weekly|monthly)(?:\s+\S+){0,2}?\s+(?:limit|quota|cap|budget)|\b(?:limit|quota)\b[^.]{0,20}?\b(daily|weekly|monthly)\b|\bper[ -]day/i;

function limitPeriod(message: string): LimitPeriod {
  const found = PERIOD.exec(message);
  if (!found) return "none";
  return (found[1] ?? found[2] ?? "daily").toLowerCase() as LimitPeriod;
}

const DATE = String.raw`\d{4}-\d{2}-\d{2}(?:T[\d:.]+Z)?`;
const RESET = new RegExp(String.raw`\bresets?\s{0,8}(?:at|on)?\s{0,8}[:=]?\s{0,8}(${DATE})`, "i");
const WHOLE_DATE = new RegExp(`^${DATE}$`);

/** The future day that the provider names, if it exists in the calendar. */
function namedReset({ message, metadata }: ProviderFailure, now: number): number | undefined {
  const named = RESET.exec(message)?.[1] ?? metadata.reset_at ?? metadata.reset;
  if (typeof named !== "string" || !WHOLE_DATE.test(named)) return undefined;
  const date = new Date(named);
  if (Number.isNaN(date.getTime()) || date.getTime() <= now) return undefined;
  return date.toISOString().slice(0, 10) === named.slice(0, 10) ? date.getTime() : undefined;
}
