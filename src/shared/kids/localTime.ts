/** The day and the time of day where a family lives. An unknown time zone is a range error. */

function localParts(instant: Date, timeZone: string) {
  const format = new Intl.DateTimeFormat("en", {
    timeZone,
    hourCycle: "h23",
    year: "numeric",
    month: "2-digit",
    day: "2-digit",
    hour: "2-digit",
    minute: "2-digit",
  });
  const parts = new Map(format.formatToParts(instant).map(({ type, value }) => [type, value]));
  return (type: Intl.DateTimeFormatPartTypes): string => {
    const value = parts.get(type) ?? "";
    if (!/^\d+$/.test(value)) throw new RangeError("timezone");
    return value;
  };
}

export function localMinuteOfDay(instant: Date, timeZone: string): number {
  const part = localParts(instant, timeZone);
  return Number(part("hour")) * 60 + Number(part("minute"));
}

/** Such as "2026-03-01". */
export function localDayOf(instant: Date, timeZone: string): string {
  const part = localParts(instant, timeZone);
  return `${part("year").padStart(4, "0")}-${part("month")}-${part("day")}`;
}
