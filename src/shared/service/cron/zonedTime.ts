/** Wall clocks and instants of a time zone. It brings all zones along, so only servers import it. */
import { Temporal } from "temporal-polyfill";
import { isValidTimeZone } from "@/contract/base/timeZone";

export const validTimezoneOrUtc = (zone: string) => (isValidTimeZone(zone) ? zone : "UTC");

export const inZone = (instant: Date, zone: string) =>
  Temporal.Instant.fromEpochMilliseconds(instant.getTime()).toZonedDateTimeISO(
    validTimezoneOrUtc(zone),
  );

const DATE = /^(\d{4})-(\d\d)-(\d\d)/;
const TIME = /^[Tt ](\d\d):(\d\d)(?::(\d\d)(?:\.(\d+))?)?/;
const OFFSET = /^(?:[Zz]|([+-]\d\d)(?::?(\d\d))?)$/;

/** Reads "2024-03-05T10:00", also with a zone of its own ("Z", "+02"). Other texts give nothing. */
export function zonedDateTime(text: string, zone = "UTC"): Date | undefined {
  const trimmed = text.trim();
  const date = DATE.exec(trimmed);
  if (!date) return undefined;
  const afterDate = trimmed.slice(date[0].length);
  const time = TIME.exec(afterDate);
  const designator = time ? afterDate.slice(time[0].length) : "";
  if (!time && afterDate) return undefined;
  const offset = OFFSET.exec(designator);
  if (designator && !offset) return undefined;

  const [year = 0, month = 0, day = 0] = date.slice(1).map(Number);
  const [hour, minute, second] = [time?.[1], time?.[2], time?.[3]].map((part) => Number(part ?? 0));
  const millisecond = Number((time?.[4] ?? "").slice(0, 3).padEnd(3, "0"));
  const fields = { year, month, day, hour, minute, second, millisecond };
  const ownZone = offset && (offset[1] ? `${offset[1]}:${offset[2] ?? "00"}` : "UTC");
  try {
    const { epochMilliseconds } = Temporal.PlainDateTime.from(fields, {
      overflow: "reject",
    }).toZonedDateTime(ownZone ?? validTimezoneOrUtc(zone));
    return new Date(epochMilliseconds);
  } catch {
    return undefined;
  }
}

/** "2024-03-05T10:00:00", as a clock in that zone shows it. */
export const wallClock = (instant: Date, zone = "UTC") =>
  inZone(instant, zone).toPlainDateTime().toString({ smallestUnit: "second" });
