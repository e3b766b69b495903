/** Work that never starts or waits for the user too long is first reminded of, then stopped. */
import { displayName } from "../identity/displayName";

const MINUTE_MS = 60_000;
export const STUCK_WORK_NOTIFY_AFTER_MS = 4 * 60 * MINUTE_MS;
export const STUCK_WORK_EXPIRE_AFTER_MS = 24 * 60 * MINUTE_MS;
/**
 * Shorter than the four hours before a reminder, so stuckWorkAction stops a takeover without ever
 * answering "notify" for it.
 */
export const TAKEOVER_WAIT_EXPIRE_AFTER_MS = 30 * MINUTE_MS;
export const STUCK_WORK_NOTICE = "stuck";

export const STUCK_WORK_STATUSES = ["queued", "waiting_input", "waiting_takeover"] as const;
type StuckWorkStatus = (typeof STUCK_WORK_STATUSES)[number];
type Notice = { kind: "help" | "takeover" | "failure"; title: string; body: string };

/**
 * Titles begin with a space because the bot's name is put in front. The `stopped` texts become run
 * errors that runError.ts recognises word for word.
 */
const TEXTS: Record<StuckWorkStatus, { title: string; body: string; stopped: string }> = {
  queued: {
    title: " is still queued",
    body: "It has been waiting to start.",
    stopped: "Stopped. This stayed queued without starting.",
  },
  waiting_input: {
    title: " still needs an answer",
    body: "This has been waiting on you.",
    stopped: "Stopped. This was still waiting for an answer.",
  },
  waiting_takeover: {
    title: " still needs you",
    body: "The screen has been waiting.",
    stopped: "Stopped. This was still waiting for you on the screen.",
  },
};

export function isStuckWorkStatus(status: string): status is StuckWorkStatus {
  return (STUCK_WORK_STATUSES as readonly string[]).includes(status);
}

/**
 * A date that can't be read counts as age 0, so such work is neither reminded of nor stopped. A
 * date in the future gives a negative age, which has the same effect.
 */
export function stuckWorkAgeMs(since: Date | string, now: Date): number {
  const age = now.getTime() - new Date(since).getTime();
  return Number.isNaN(age) ? 0 : age;
}

/**
 * Any status other than the takeover gets 24 hours, also one that isn't in the list above.
 */
const expireAfterMs = (status: string) =>
  status === "waiting_takeover" ? TAKEOVER_WAIT_EXPIRE_AFTER_MS : STUCK_WORK_EXPIRE_AFTER_MS;

/**
 * The earliest age at which something is due: 30 minutes for a takeover, four hours otherwise.
 */
export const stuckWorkDueAfterMs = (status: string) =>
  Math.min(STUCK_WORK_NOTIFY_AFTER_MS, expireAfterMs(status));

export function stuckWorkAction(work: {
  status: string;
  ageMs: number;
  alreadyNotified: boolean;
}): "expire" | "notify" | "none" {
  // Expiry is checked first, so work found after 24 hours is stopped even if no reminder ever went
  // out.
  if (work.ageMs >= expireAfterMs(work.status)) return "expire";
  return work.ageMs >= STUCK_WORK_NOTIFY_AFTER_MS && !work.alreadyNotified ? "notify" : "none";
}

/**
 * The status is checked first, so a running or finished run is never aged, however old it is.
 */
export function isAgedStuckWork(status: string, since: Date | string, now: Date): boolean {
  return isStuckWorkStatus(status) && stuckWorkAgeMs(since, now) >= STUCK_WORK_NOTIFY_AFTER_MS;
}

/** Names the stop of a run, so that it happens once. */
export const stuckWorkExpiredNonce = (id: string) => `stuck-expired:${id}`;

export const stuckWorkStatusMessage = (status: string) =>
  isStuckWorkStatus(status) ? TEXTS[status].stopped : undefined;

/**
 * Lets runError.ts register the texts without knowing the statuses.
 */
export const stuckWorkStatusMessages = () =>
  STUCK_WORK_STATUSES.map((status) => TEXTS[status].stopped);

export const stuckWorkNoticeKind = (status: string) =>
  status === "waiting_takeover" ? "takeover" : "help";

/**
 * Gives nothing for a status that can't be stuck, so callers have to expect undefined.
 */
export function stuckWorkReminder(status: string, botName: string): Notice | undefined {
  if (!isStuckWorkStatus(status)) return undefined;
  const { title, body } = TEXTS[status];
  return { kind: stuckWorkNoticeKind(status), title: displayName(botName, "Bot") + title, body };
}

export function stuckWorkStoppedNotification(
  status: string,
  botName: string,
): Omit<Notice, "body"> & { body?: string } {
  const body = stuckWorkStatusMessage(status);
  const title = `${displayName(botName, "Bot")} stopped`;
  // For a status without a stop text the `body` key is left out altogether, not set to undefined.
  return { kind: "failure", title, ...(body && { body }) };
}
