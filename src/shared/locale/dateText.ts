/** Dates as a language writes them, for lists with many of them. */

const formats = new Map<string, Intl.DateTimeFormat>();
let hourCycle: "h12" | "h23" | undefined;

/** For all times that are written from now on. Tells whether that is a change. */
export function setClockHours(hours: 12 | 24 | undefined): boolean {
  const before = hourCycle;
  hourCycle = hours && (hours === 24 ? "h23" : "h12");
  return hourCycle !== before;
}

export const hasLongClock = () => hourCycle === "h23";

/** Making a format takes far longer than using it, and it keeps the time zone that it was made in. */
export function dateText(date: Date, locale: string, form: Intl.DateTimeFormatOptions): string {
  const key = JSON.stringify([locale, date.getTimezoneOffset(), form, hourCycle]);
  const withClock = form.hour && hourCycle ? { hourCycle, ...form } : form;
  const format = formats.get(key) ?? new Intl.DateTimeFormat(locale, withClock);
  formats.set(key, format);
  return format.format(date);
}

export interface MomentOptions {
  /** That of the device, where none is named. */
  timeZone?: string;
  now?: Date;
}

/** Day and time, and the year where it isn't this one: "Mar 5, 9:07 AM". */
export function momentText(
  date: Date,
  locale: string,
  { timeZone, now = new Date() }: MomentOptions = {},
) {
  const form: Intl.DateTimeFormatOptions = {
    month: "short",
    day: "numeric",
    ...(date.getFullYear() !== now.getFullYear() && { year: "numeric" }),
    hour: "numeric",
    minute: "2-digit",
  };
  return dateText(date, locale, timeZone ? { ...form, timeZone } : form);
}
