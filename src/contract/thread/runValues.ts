/** What starts a run, how runs fail, and when a provider's quota comes back. */
export const RUN_TRIGGERS = [
  "user",
  "routine",
  "resume",
  "follow_up",
  "reaction",
  "call_end",
  "spawn",
  "skill",
  "bot_message",
  "webhook",
  "messaging",
  "cloud_agent",
  "purchase",
  "created",
  "tickets",
] as const;
export type RunTrigger = (typeof RUN_TRIGGERS)[number];

/** Failures whose cause lies with the model provider. */
export const RUN_ERROR_KINDS = [
  "key",
  "credit",
  "spending",
  "rate",
  "auth",
  "access",
  "model",
  "context",
  "output",
] as const;
export type RunErrorKind = (typeof RUN_ERROR_KINDS)[number];

/** A run that fails because of it carries this very text, which people see unchanged. */
export const COMPUTER_RATE_LIMIT_ERROR = "Too many computer requests. Try again later.";

export const ROUTINE_HISTORY_FIRST_PAGE_SIZE = 5;
export const ROUTINE_HISTORY_PAGE_SIZE = 20;

const HOUR_MS = 3_600_000;
/** The last moment that a date can hold. Formatting a later one fails. */
const LAST_MOMENT = 8.64e15;

/** Headers as error texts quote them, also inside JSON that was escaped once more. */
const RESET_HEADER = /\bx-ratelimit-reset\\?"?\s*[:=]\s*\\?"?(\d{10,13})(?!\d)/i;
const RETRY_HEADER = /\bretry-after\\?"?\s*[:=]\s*\\?"?(\d+)(?![\d.])/i;

/**
 * When the provider will serve again, in milliseconds since the epoch.
 * Only if that is more than an hour away: anything sooner is a passing rate limit, not a quota.
 */
export function providerQuotaResetAt(text: string, now = Date.now()): number | undefined {
  const resetAt = resetTime(text, now);
  if (resetAt === undefined || resetAt > LAST_MOMENT) return undefined;
  return resetAt - now > HOUR_MS ? resetAt : undefined;
}

function resetTime(text: string, now: number): number | undefined {
  const reset = RESET_HEADER.exec(text)?.[1];
  // Ten digits count seconds, more count milliseconds.
  if (reset) return reset.length === 10 ? Number(reset) * 1000 : Number(reset);
  const retryAfter = RETRY_HEADER.exec(text)?.[1];
  return retryAfter ? now + Number(retryAfter) * 1000 : undefined;
}
