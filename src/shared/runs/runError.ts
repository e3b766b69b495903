/** Turns the error text that a failed run leaves into what a person is told about it. */
import { COMPUTER_RATE_LIMIT_ERROR, type RunErrorKind } from "@/contract/thread/runValues";
import { dateText } from "../locale/dateText";
import { isHeaderComplaint, withoutHeaderValues } from "./headerComplaint";
import {
  type ModelFallbackFailure,
  modelFallbackFailure,
  parseModelFallbackFailure,
} from "./modelFallback";
import {
  judgeProviderFailure,
  type LimitPeriod,
  type ProviderFailure,
  REJECTED_KEY,
  readProviderFailure,
} from "./providerFailure";
import * as texts from "./runErrorTexts";
import { stuckWorkStatusMessages } from "./stuckWork";

export interface RunError {
  summary: string;
  /**
   * Holds the provider's own words only for a connection that the user manages; otherwise a short
   * text takes their place. Texts that the service wrote itself are kept in both cases.
   */
  details: string;
  kind?: RunErrorKind;
  period?: LimitPeriod;
  recovery?: "model" | "connection";
  /** When a limit resets, in milliseconds since the epoch. Always in the future. */
  resetAt?: number;
}

interface ClassifiedRunError extends RunError {
  /** The model service is at fault, not the request or the model's output. */
  service?: true;
}

export type Translate = (template: string, values?: Record<string, string>) => string;

interface Options {
  /** The run used a model connection that the user manages: name it, and show its own words. */
  ownConnection?: boolean;
}

/**
 * Fills `{name}` placeholders and leaves those without a value standing. The own-property check
 * keeps a placeholder such as `{constructor}` from picking up an inherited member.
 */
const inEnglish: Translate = (template, values = {}) =>
  template.replace(/\{(\w+)\}/g, (placeholder, name) =>
    Object.hasOwn(values, name) ? (values[name] ?? placeholder) : placeholder,
  );

/**
 * Goes from the most certain reading to the least: a record of failed backups, a text the service
 * wrote itself, a complaint about a header, and last a judgement of the provider's words. The
 * first that fits decides.
 */
export function classifyRunError(
  given: string,
  translate: Translate = inEnglish,
  locale = "en-US",
  now = Date.now(),
  { ownConnection = false }: Options = {},
): ClassifiedRunError {
  const fallback = parseModelFallbackFailure(given.trim());
  if (fallback) {
    // The first error is classified like any single one, with the same language, time and
    // connection, and the backups are added to its result.
    const primary = classifyRunError(fallback.primaryError, translate, locale, now, {
      ownConnection,
    });
    return withBackups(primary, fallback, translate, ownConnection);
  }
  // Header values are removed before anything else reads the text, because details can be shown as
  // they are. The header check below therefore has to recognise a complaint without its value.
  const details = withoutHeaderValues(given);
  const text = details.trim();
  const known = serviceError(text, details, translate);
  if (known) return known;

  // A key that can't even be sent in a header is told like one that the provider rejected, so the
  // user is led to the connection.
  if (isHeaderComplaint(text)) {
    const provider = translate("Your model provider");
    return {
      summary: translate(REJECTED_KEY, { provider }),
      details: ownConnection ? details : translate(texts.PROVIDER_ERROR),
      kind: "auth",
      recovery: "connection",
    };
  }

  const failure = readProviderFailure(text);
  const provider = providerName(failure, translate, ownConnection);
  const judgement = judgeProviderFailure(failure, now);
  const { resetAt } = judgement;
  const judged = translate(judgement.summary, { provider });
  // The judged sentence goes whole into a second template, giving for example "Your model provider
  // reached its spending limit. Resets Mar 1."
  const summary =
    resetAt === undefined
      ? judged
      : translate("{summary} Resets {date}.", {
          summary: judged,
          date: resetDate(resetAt, locale),
        });
  // Stands in for the provider's words when the connection isn't the user's own, as in "429: "
  // followed by the summary.
  const short = failure.status === undefined ? summary : `${failure.status}: ${summary}`;
  return { ...judgement, summary, details: ownConnection ? details : short };
}

/**
 * Leaves out `service`, which is meant for callers that decide about the model service and isn't
 * part of RunError.
 */
export function normalizeRunError(...args: Parameters<typeof classifyRunError>): RunError {
  const { service, ...error } = classifyRunError(...args);
  return error;
}

export const isModelServiceFailure = (details: string) =>
  classifyRunError(details).service === true;

/**
 * The keys serve both as the texts to recognise and as the templates to translate. An empty entry
 * still matters: it keeps the text from being judged as a provider's answer.
 */
const TRANSLATED: Record<string, Omit<RunError, "summary" | "details">> = {
  [texts.HOSTED_UNAVAILABLE_RUN_ERROR]: {},
  [texts.BOT_WITHOUT_COMPUTER_RUN_ERROR]: {},
  [texts.REPEATED_RUN_CRASH_ERROR]: {},
  [texts.MODEL_IMAGE_INPUT_ERROR]: { recovery: "model", kind: "model" },
  [texts.MODEL_IMAGE_INPUT_UNKNOWN]: { recovery: "model", kind: "model" },
  [texts.MISSING_MODEL_RUN_ERROR]: { recovery: "connection" },
  [texts.MODEL_OUTPUT_CUT_ERROR]: { recovery: "model", kind: "output" },
  [texts.MODEL_CONTEXT_TOO_SMALL_ERROR]: { recovery: "model", kind: "context" },
  [texts.MODEL_REQUEST_LIMIT_ERROR]: { recovery: "model", kind: "context" },
};

/** Shown word for word, in every language. */
const SHOWN_AS_THEY_ARE: Record<string, Omit<RunError, "summary" | "details">> = {
  [texts.MISSING_TOOL_FINAL_RESPONSE_ERROR]: { kind: "output" },
  [texts.APPROVED_ACTION_NOT_RUN_ERROR]: { kind: "output" },
  [COMPUTER_RATE_LIMIT_ERROR]: {},
  ...Object.fromEntries(stuckWorkStatusMessages().map((message) => [message, {}])),
};

function serviceError(text: string, details: string, translate: Translate): RunError | undefined {
  // Own properties only, so that an error text such as "constructor" isn't taken for a known one.
  if (Object.hasOwn(TRANSLATED, text)) {
    // Only the summary is translated; the details keep the original wording.
    return { summary: translate(text), details, ...TRANSLATED[text] };
  }
  if (Object.hasOwn(SHOWN_AS_THEY_ARE, text)) {
    return { summary: details, details, ...SHOWN_AS_THEY_ARE[text] };
  }
  return undefined;
}

/**
 * Keeps kind, period and recovery of the first error and adds to the summary how the backups
 * fared.
 */
function withBackups(
  primary: ClassifiedRunError,
  { primaryError, backups }: ModelFallbackFailure,
  translate: Translate,
  ownConnection: boolean,
): ClassifiedRunError {
  const failed = backups.some(({ status }) => status === "failed");
  const skipped = backups.some(({ status }) => status === "skipped");
  // One failed and one skipped gives the middle sentence, only failed ones the last. With none
  // failed, the first is used, also for an empty list.
  const template = !failed
    ? "{summary} No backup model was usable for this request."
    : skipped
      ? "{summary} Backup models failed or were unavailable for this request."
      : "{summary} Your backup models also failed.";
  const tried = backups.map(({ provider, modelId, reason }) => `${provider} ${modelId}: ${reason}`);
  // Changing the service can't help a request that is too long or an output that is unusable, so
  // those two kinds don't become service failures here.
  const service = primary.service || (primary.kind !== "context" && primary.kind !== "output");
  return {
    ...primary,
    summary: translate(template, { summary: primary.summary }),
    details: ownConnection
      ? [primaryError, ...tried].map(withoutHeaderValues).join("\n")
      : primary.details,
    ...(service && { service: true as const }),
  };
}

function providerName({ haystack }: ProviderFailure, translate: Translate, own: boolean): string {
  const names = own ? ["OpenRouter", "OpenAI", "Anthropic"] : [];
  // An underscore counts as a word character, so `\b` alone would miss a name in "openai_error".
  // When several names occur, the first in the list wins.
  const named = names.find((name) => new RegExp(String.raw`\b${name}(?:_|\b)`, "i").test(haystack));
  return translate(`Your ${named ?? "model provider"}`);
}

/**
 * A reset at midnight UTC on March 1 would read as Feb 28 in American time zones, hence the fixed
 * zone.
 */
const resetDate = (at: number, locale: string) =>
  dateText(new Date(at), locale, { month: "short", day: "numeric", timeZone: "UTC" });

const MODEL_ERRORS = ["TransientModelError", "ModelAccountError", "ModelOutputError"];
const DATABASE_ERROR_NAME = /^(?:Database|DriverAdapter)/;
const DATABASE_FAILURE =
  /Invalid `[^`\n]{1,200}` invocation|Transaction API error|Transaction already closed|\b(?:Database[A-Za-z]{0,60}|DriverAdapter)Error\b|\bDatabaseNotReachable\b|Can't reach database server|timeout exceeded when trying to connect|^Connection terminated(?: unexpectedly| due to connection timeout)?\.?$/m;
/**
 * Asks for a line and column, or a marker such as `(native)`, at the end, so that a sentence that
 * merely begins with "at" stays.
 */
const STACK_FRAME = /^\s+at .*(?::\d+:\d+\)?|\((?:<anonymous>|native|index \d+)\))\s*$/;
/** Any path is taken whole first, so that a long one is read once, and not from each of its parts. */
const PATH = /(?<![\w.:/-])((?:\/[\w.@+-]+)+)((?::\d+){0,2})/g;
/**
 * Needs at least one folder and an ending of one to five letters, so a route such as "/v1/models"
 * is left alone.
 */
const FILE = /^\/(?:[\w.@+-]+\/)+[\w@+-]+(?:\.[\w@+-]+)*\.[A-Za-z]{1,5}\b/;

function withoutFilePaths(text: string): string {
  return text.replace(/file:\/\/\S*/g, "[path]").replace(PATH, (found, path, place) => {
    const file = FILE.exec(path)?.[0];
    if (!file) return found;
    const rest = path.slice(file.length);
    // A line number directly after the file goes with it, but what else follows stays:
    // "/srv/a.json." becomes "[path].".
    return `[path]${rest && rest + place}`;
  });
}

/** What a user may read of a failure that ended a run: no stack, no path, no key. */
export function userRunError(error: unknown): string {
  const name = error instanceof Error ? error.name : "";
  const message = error instanceof Error ? error.message : String(error);
  const fromModel = MODEL_ERRORS.includes(name);
  const fromDatabase = DATABASE_ERROR_NAME.test(name) || DATABASE_FAILURE.test(message);
  // The model's errors are exempt, since a provider's message may happen to read like a database
  // failure.
  if (!fromModel && fromDatabase) return texts.INTERNAL_SERVER_ERROR;
  // Keys go first, while a record of failed backups is still whole and can be parsed.
  const lines = withoutKeys(message).split("\n");
  const told = lines.filter((line) => !STACK_FRAME.test(line)).join("\n");
  const readable = withoutFilePaths(told).trim();
  return readable || (fromModel ? texts.PROVIDER_ERROR : texts.INTERNAL_SERVER_ERROR);
}

function withoutKeys(message: string): string {
  const fallback = parseModelFallbackFailure(message);
  if (!fallback) return withoutHeaderValues(message);
  // The record is put together again after its parts were treated, so the result can still be
  // classified as a failure with backups.
  return modelFallbackFailure(
    withoutHeaderValues(fallback.primaryError),
    fallback.backups.map((backup) => ({ ...backup, reason: withoutHeaderValues(backup.reason) })),
  );
}
