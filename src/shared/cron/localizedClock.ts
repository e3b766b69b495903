import { dateText } from "../locale/dateText";
import { parseClock } from "./presets";

const CLOCK = /^(\d{1,2}):\d{2}(\s[AP]M)?$/i;

/** "9:00 PM" as the language writes it. What is no time of day comes back as it is. */
export function localizedClock(text: string, locale: string): string {
  const [, written = "", half] = CLOCK.exec(text) ?? [];
  const { hour, minute } = parseClock(text);
  const isTime = written !== "" && hour <= 23 && minute <= 59;
  if (!isTime || (half && (Number(written) < 1 || Number(written) > 12))) return text;
  try {
    const form = { hour: "numeric", minute: "2-digit" } as const;
    return dateText(new Date(2000, 0, 1, hour, minute), locale, form);
  } catch {
    return text;
  }
}
