/** Writes the report of each week that has ended, and the letter that goes with it. */
import { buildWeeklyReport, reportSummaryFor, weeklyReportEmail } from "@/shared/kids/weeklyReport";
import { newId } from "../world/records";
import { DAY_MS, kidsNow } from "./clock";
import type { Child } from "./Family";

const dayOf = (date: Date) => date.toISOString().slice(0, 10);

/** The last Monday to Sunday that is over. */
function lastWeek(): { periodStart: Date; periodEnd: Date } {
  const today = Date.parse(dayOf(kidsNow()));
  const daysSinceMonday = (new Date(today).getUTCDay() + 6) % 7;
  const monday = today - daysSinceMonday * DAY_MS;
  return { periodStart: new Date(monday - 7 * DAY_MS), periodEnd: new Date(monday - 1) };
}

export function writeDueReport(child: Child) {
  const { periodStart, periodEnd } = lastWeek();
  const days = Array.from({ length: 7 }, (_, at) => {
    const day = dayOf(new Date(periodStart.getTime() + at * DAY_MS));
    const seconds = (child.usage.get(day) ?? 0) - child.chat.secondsKeptFromParent(day);
    return { day, seconds };
  });
  const isWritten = child.reportedWeek === periodStart.getTime();
  if (isWritten || days.every(({ seconds }) => seconds === 0)) return;
  child.reportedWeek = periodStart.getTime();

  const isThen = ({ at }: { at: string }) =>
    Date.parse(at) >= periodStart.getTime() && Date.parse(at) <= periodEnd.getTime();
  const talks = child.chat.activityForParent().filter(isThen);
  const counts = new Map<string, number>();
  for (const { subject } of talks) {
    if (subject) counts.set(subject, (counts.get(subject) ?? 0) + 1);
  }
  const body = buildWeeklyReport({
    ageBand: child.profile.ageBand,
    days,
    subjects: [...counts].map(([subject, count]) => ({ subject, count })) as never,
    alerts: child.alerts.filter(isThen),
    messageCount: talks.length,
  });
  const about = { id: newId(), profileId: child.profile.id, periodStart, periodEnd };
  child.reports.unshift(reportSummaryFor({ ...about, body }));
  const letter = weeklyReportEmail({ report: body, name: child.profile.name });
  console.log(`Mail: ${letter.subject}\n${letter.text}`);
}
