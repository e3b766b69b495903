/** Dates as a language writes them, for lists with many of them. */
const formats = new Map<string, Intl.DateTimeFormat>();

/** Making a format takes far longer than using it, and it keeps the time zone that it was made in. */
export function dateText(date: Date, locale: string, form: Intl.DateTimeFormatOptions): string {
  const key = JSON.stringify([locale, date.getTimezoneOffset(), form]);
  const format = formats.get(key) ?? new Intl.DateTimeFormat(locale, form);
  formats.set(key, format);
  return format.format(date);
}
