/** Where a chat shows the time, what it reads, and where its unread messages begin. */
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { dateText } from "../locale/dateText";

const DAY_MS = 86_400_000;
const QUIET_MS = 15 * 60_000;

/** The local calendar day as a number, so that daylight saving never moves it. */
const dayNumber = (date: Date) =>
  Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY_MS;

export function needsTimeSeparator(time: string, previous: string | undefined): boolean {
  const at = new Date(time);
  if (Number.isNaN(at.getTime())) return false;
  if (previous === undefined) return true;
  const before = new Date(previous);
  if (Number.isNaN(before.getTime())) return false;
  return dayNumber(at) !== dayNumber(before) || at.getTime() - before.getTime() >= QUIET_MS;
}

export function timeSeparatorIds(
  messages: readonly { id: string; createdAt?: string }[],
): Set<string> {
  const ids = new Set<string>();
  let last: string | undefined;
  for (const { id, createdAt } of messages) {
    if (!createdAt || Number.isNaN(Date.parse(createdAt))) continue;
    if (needsTimeSeparator(createdAt, last)) ids.add(id);
    last = createdAt;
  }
  return ids;
}

const twoDigits = (value: number) => String(value).padStart(2, "0");
const plainClock = (date: Date) => `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
const plainDay = (date: Date) =>
  [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join("-");

/** A device may lack the data for a locale. A plain date then says the same. */
function formatted(date: Date, locale: string, form: Intl.DateTimeFormatOptions, plain: string) {
  try {
    return dateText(date, locale, form);
  } catch {
    return plain;
  }
}

export function formatTimeSeparator(
  time: string,
  locale: string,
  labels: { today: string; yesterday: string },
  now: Date,
): string {
  const at = new Date(time);
  if (Number.isNaN(at.getTime())) return "";
  const clockForm = { hour: "numeric", minute: "2-digit" } as const;
  const clock = formatted(at, locale, clockForm, plainClock(at));
  const daysBack = dayNumber(now) - dayNumber(at);
  if (daysBack === 0) return `${labels.today} ${clock}`;
  if (daysBack === 1) return `${labels.yesterday} ${clock}`;
  if (daysBack > 1 && daysBack < 7) {
    return `${formatted(at, locale, { weekday: "long" }, plainDay(at))} ${clock}`;
  }
  const year = at.getFullYear() === now.getFullYear() ? {} : ({ year: "numeric" } as const);
  const form = { month: "short", day: "numeric", ...year, ...clockForm } as const;
  return formatted(at, locale, form, `${plainDay(at)} ${plainClock(at)}`);
}

/** The first unread message, unless it isn't loaded yet or the whole chat is unread. */
export function unreadDividerMessageId(
  messages: readonly Pick<ThreadMessage, "id" | "role" | "seq">[],
  readSeq: number | null,
  olderCursor: number | null,
): string | null {
  if (readSeq === null || (olderCursor !== null && olderCursor > readSeq + 1)) return null;
  const unread = messages.find(({ role, seq }) => role === "bot" && seq > readSeq);
  if (!unread || (unread === messages[0] && olderCursor === null)) return null;
  return unread.id;
}

export function voiceChatHoldsMessage(
  group: { messages: readonly { id: string }[] },
  messageId: string | null,
): boolean {
  return messageId !== null && group.messages.some(({ id }) => id === messageId);
}
