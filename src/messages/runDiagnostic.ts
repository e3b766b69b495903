/** Reads what can be told of a run's error apart: its status, the provider's words, its limit. */
import { dateText } from "@/shared/locale/dateText";
import { isRecord } from "@/shared/records/recordOf";

export interface RunDiagnostic {
  status?: string;
  message?: string;
  limit?: string;
  resets?: string;
}

type Fields = Readonly<Record<string, unknown>>;

export function parseRunDiagnostic(
  details: string,
  locale: string,
  now = Date.now(),
): RunDiagnostic {
  const [prefix = "", digits] = /^\s*(\d{3})\s*:\s*/.exec(details) ?? [];
  const text = details.slice(prefix.length);
  const whole = jsonFields(text);
  const inner = fields(whole.error);
  const error = Object.keys(inner).length > 0 ? inner : whole;
  const metadata = fields(error.metadata ?? whole.metadata);
  const message = (typeof error.message === "string" ? error.message : text)
    .replace(/[{}[\]"“”]/g, "")
    .trim();
  return {
    status: [digits, whole.status, whole.code, error.code].map(statusText).find(Boolean),
    message: message || undefined,
    limit: limitPeriod(error.limit) ?? limitPeriod(metadata.limit) ?? limitPeriod(message),
    resets: futureDate(
      error.reset_at ?? error.reset ?? metadata.reset_at ?? metadata.reset ?? namedReset(message),
      locale,
      now,
    ),
  };
}

function jsonFields(text: string): Fields {
  try {
    return fields(JSON.parse(text));
  } catch {
    return {};
  }
}

const fields = (value: unknown): Fields => (isRecord(value) ? value : {});

function statusText(value: unknown): string | undefined {
  const status = Number(value ?? Number.NaN);
  return Number.isInteger(status) && status >= 100 && status <= 599 ? String(status) : undefined;
}

const limitPeriod = (value: unknown) =>
  typeof value === "string"
    ? /\b(?:daily|weekly|monthly)\b/i.exec(value)?.[0].toLowerCase()
    : undefined;

const DATE = /^(\d{4}-\d{2}-\d{2})(?:T[\d:.]+Z)?$/;

const namedReset = (message: string) =>
  /\bresets?\s+(?:(?:at|on)\s+)?(\d{4}-\d{2}-\d{2}(?:T[\d:.]+Z)?)/i.exec(message)?.[1];

const WHEN = {
  day: "numeric",
  month: "short",
  year: "numeric",
  hour: "numeric",
  minute: "2-digit",
} as const;

/** Nothing for a date that has passed or that no calendar has. */
function futureDate(value: unknown, locale: string, now: number): string | undefined {
  const [text = "", day] = (typeof value === "string" && DATE.exec(value)) || [];
  const date = new Date(text);
  if (Number.isNaN(date.getTime()) || date.toISOString().slice(0, 10) !== day) return undefined;
  if (date.getTime() <= now) return undefined;
  return dateText(date, locale, WHEN);
}
