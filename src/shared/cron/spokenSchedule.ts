/**
 * Schedules as people have them, in words: twice a day, a birthday, every hour at work. What a language
 * has no words for stays code, and its reader needs the next run to know when.
 */
import { type CronLabels, cronInWords, describeWeekdays, formatCron } from "./description";
import { formatClock, isCronClock, isOneShotRoutineCron, stepValue } from "./presets";

export interface SpokenSchedule {
  text: string;
  /** Whether the text says when the next run is. */
  saysWhen: boolean;
}

interface Fields {
  minute: string;
  hour: string;
  day: string;
  month: string;
  weekday: string;
}

/** More than these are no longer read one by one. */
const MOST_TIMES = 4;
const WEEKDAYS = ["SUN", "MON", "TUE", "WED", "THU", "FRI", "SAT"];
const MONTHS = "JAN FEB MAR APR MAY JUN JUL AUG SEP OCT NOV DEC".split(" ");

export function spokenSchedule(cron: string, labels: CronLabels): SpokenSchedule {
  if (isOneShotRoutineCron(cron)) return { text: labels.oneTime, saysWhen: false };
  const fields = fieldsOf(cron);
  const texts = fields && (duringTheDay(fields, labels) ?? oneByOne(fields, labels));
  if (!texts)
    return { text: formatCron(cron, labels), saysWhen: cronInWords(cron, labels) !== undefined };
  // Neither comes around as regularly as it sounds.
  const isIrregular = fields.day.startsWith("*/") || (fields.month !== "*" && fields.day === "29");
  return { text: texts.join(", "), saysWhen: !isIrregular };
}

function fieldsOf(cron: string): Fields | undefined {
  const fields = cron.trim().split(/\s+/);
  if (fields.length !== 5) return undefined;
  const [minute = "", hour = "", day = "", month = "", weekday = ""] = fields;
  return {
    minute: minute === "*" ? "*/1" : minute,
    hour,
    day: day === "?" ? "*" : day,
    month: numbered(month, MONTHS, 1),
    weekday: numbered(weekday === "?" ? "*" : weekday, WEEKDAYS, 0),
  };
}

const numbered = (field: string, names: readonly string[], first: number) =>
  field.replace(/[a-z]{3}/gi, (name) => {
    const at = names.indexOf(name.toUpperCase());
    return at < 0 ? name : String(at + first);
  });

/** "Weekdays 9:00 AM – 5:00 PM, Every hour". */
function duringTheDay(fields: Fields, labels: CronLabels): string[] | undefined {
  const { minute, hour, day, month, weekday } = fields;
  const [, from = "", to = ""] = /^(\d+)-(\d+)$/.exec(hour) ?? [];
  const step = stepValue(minute);
  const first = step ? "0" : minute;
  const last = step ? String(59 - (59 % step)) : minute;
  const isSpan = isCronClock(first, from) && isCronClock(last, to) && Number(from) < Number(to);
  if (!isSpan || day !== "*" || month !== "*") return undefined;
  const days = weekday === "*" ? labels.everyDay : describeWeekdays(weekday, labels);
  const clock = (at: string, past: string) => labels.clock(formatClock(Number(at), Number(past)));
  const often = step ? cronInWords(`${minute} * * * *`, labels) : labels.everyHour;
  return days && often ? [`${days} ${clock(from, first)} – ${clock(to, last)}`, often] : undefined;
}

/** "Every day at 9:00 AM, Every day at 6:00 PM". */
function oneByOne(fields: Fields, labels: CronLabels): string[] | undefined {
  const { minute, hour, day, month, weekday } = fields;
  const texts = members(month, 12).flatMap((month) =>
    members(day).flatMap((day) =>
      members(hour).map((hour) => inWords({ minute, hour, day, month, weekday }, labels)),
    ),
  );
  const isSaid = (text: string | undefined): text is string => text !== undefined;
  return texts.length <= MOST_TIMES && texts.every(isSaid) ? texts : undefined;
}

/** The numbers of a list such as "9,18", or of "every third" where the last one is known. */
function members(field: string, last = 0): string[] {
  const step = last && stepValue(field);
  if (step) return Array.from({ length: Math.ceil(last / step) }, (_, at) => String(1 + at * step));
  return /^\d+(,\d+)+$/.test(field) ? field.split(",") : [field];
}

function inWords(fields: Fields, labels: CronLabels): string | undefined {
  const { minute, hour, day, month, weekday } = fields;
  const words = cronInWords([minute, hour, day, month, weekday].join(" "), labels);
  if (words || weekday !== "*" || !isCronClock(minute, hour)) return words;
  const at = labels.atTime(formatClock(Number(hour), Number(minute)));
  const days = month === "*" && stepValue(day);
  if (days) return [...Object.values(labels.interval(days, "days")), at].filter(Boolean).join(" ");
  const isDate =
    /^\d+$/.test(day) && /^\d+$/.test(month) && isDayOfYear(Number(month), Number(day));
  return isDate ? `${labels.date(Number(month), Number(day))} ${at}` : undefined;
}

const isDayOfYear = (month: number, day: number) =>
  month >= 1 && month <= 12 && day >= 1 && new Date(2000, month - 1, day).getDate() === day;
