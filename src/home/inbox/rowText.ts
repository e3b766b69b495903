/** The words of a row: the start of its last message, and when that came. */
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { monthAndDay } from "@/i18n/relativeTime";
import { dateText } from "@/shared/locale/dateText";
import { plainTextFromMarkdown } from "@/shared/text/plainText";

/** As many words as a row can ever show. */
export const ROW_PREVIEW_WORDS = 40;

export const previewSnippet = (markdown: string, wordLimit = 12): string =>
  plainTextFromMarkdown(markdown).split(" ").slice(0, wordLimit).join(" ");

const DAY_MS = 86_400_000;

const startOfDay = (time: number | Date): number => new Date(time).setHours(0, 0, 0, 0);

/** A clock time today, a weekday within the last week, a date before that. */
export function formatThreadTime(written: string, reference: number = Date.now()): string {
  const date = new Date(written);
  if (Number.isNaN(date.getTime())) return "";
  // Rounded, because a day on which the clocks change has 23 or 25 hours.
  const days = Math.round((startOfDay(reference) - startOfDay(date)) / DAY_MS);
  if (days <= 0) return clockTime(date);
  if (days >= 7) return monthAndDay(date);
  return dateText(date, dateLocaleForUi(), { weekday: "long" });
}

const clockTime = (date: Date) =>
  [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, "0")).join(":");

export function filterBots<Bot extends { name: string; preview: string }>(
  bots: readonly Bot[],
  query: string,
): readonly Bot[] {
  const wanted = query.trim().toLowerCase();
  if (!wanted) return bots;
  return bots.filter(({ name, preview }) => `${name} ${preview}`.toLowerCase().includes(wanted));
}
