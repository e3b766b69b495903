/** The time zone in which an account's routines run when it has not chosen one. */
import { isValidTimeZone } from "@/contract/base/timeZone";

export const PORTUGUESE_DEFAULT_TIME_ZONE = "America/Sao_Paulo";

export function accountTimeZone(account: {
  timezone: string | null;
  locale: string | null;
}): string {
  const { timezone, locale } = account;
  if (timezone && isValidTimeZone(timezone)) return timezone;
  const isPortuguese = locale === null || /^pt(?:-|$)/i.test(locale);
  return isPortuguese ? PORTUGUESE_DEFAULT_TIME_ZONE : "UTC";
}
