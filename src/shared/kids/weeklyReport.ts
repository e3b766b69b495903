/** What a parent hears each week of a child's use of the tutor, in the app and by e-mail. */
import {
  type AgeBand,
  type ChildVisibility,
  type TutorSubject,
  visibilityForBand,
} from "@/contract/kids/kidsValues";
import type { ReportSummary } from "@/contract/kids/learning";
import type { Alert } from "@/contract/kids/safety";
import { KIDS_SUBJECT_LABELS } from "./subjects";

interface DayOfUse {
  /** Such as "2026-03-01". */
  day: string;
  seconds: number;
}

interface SubjectCount {
  subject: TutorSubject;
  count: number;
}

export interface WeekOfUse {
  ageBand: AgeBand;
  days: readonly DayOfUse[];
  subjects: readonly SubjectCount[];
  alerts: readonly Pick<Alert, "severity">[];
  messageCount: number;
}

export interface WeeklyReport {
  visibility: ChildVisibility;
  totalSeconds: number;
  dailySeconds: DayOfUse[];
  alertCount: number;
  criticalAlertCount: number;
  /** The most frequent first. */
  subjects: SubjectCount[];
  /** For a parent who doesn't see the conversations. */
  summaries: string[];
}

const inOrder = (a: string, b: string) => Number(a > b) - Number(a < b);

export function buildWeeklyReport(week: WeekOfUse): WeeklyReport {
  const { days, alerts } = week;
  const visibility = visibilityForBand(week.ageBand);
  const subjects = [...week.subjects].sort(
    (a, b) => b.count - a.count || inOrder(a.subject, b.subject),
  );
  return {
    visibility,
    totalSeconds: days.reduce((total, { seconds }) => total + seconds, 0),
    dailySeconds: [...days].sort((a, b) => inOrder(a.day, b.day)),
    alertCount: alerts.length,
    criticalAlertCount: alerts.filter(({ severity }) => severity === "critical").length,
    subjects,
    summaries: visibility === "summary" ? summarySentences({ ...week, subjects }) : [],
  };
}

const counted = (count: number, one: string, many: string) =>
  `${count} ${count === 1 ? one : many}`;

const labels = (subjects: readonly SubjectCount[]) =>
  subjects.map(({ subject }) => KIDS_SUBJECT_LABELS[subject]).join(", ");

function summarySentences({ days, subjects, alerts, messageCount }: WeekOfUse): string[] {
  const daysOfUse = counted(days.filter(({ seconds }) => seconds > 0).length, "dia", "dias");
  const messages = counted(messageCount, "mensagem", "mensagens");
  return [
    `Conversou com o Tuvi em ${daysOfUse}, com ${messages}.`,
    ...(subjects.length > 0 ? [`Matérias: ${labels(subjects)}.`] : []),
    alerts.length === 0
      ? "Nenhum alerta de segurança."
      : `${counted(alerts.length, "alerta", "alertas")} de segurança.`,
  ];
}

const wholeMinutes = (seconds: number) => Math.round(seconds / 60);

function duration(seconds: number): string {
  const minutes = wholeMinutes(seconds);
  const hours = Math.floor(minutes / 60);
  return hours > 0 ? `${hours} h ${minutes % 60} min` : `${minutes} min`;
}

export function weeklyReportEmail({ report, name }: { report: WeeklyReport; name: string }) {
  // A line break in a subject would begin another header.
  const child = name.replace(/\s+/g, " ");
  const { alertCount, criticalAlertCount, subjects } = report;
  return {
    subject: `Relatório semanal de ${child}`,
    text: [
      `Nesta semana, ${child} usou o Tuvi por ${duration(report.totalSeconds)}.`,
      `Matérias: ${labels(subjects) || "nenhuma"}.`,
      alertCount === 0
        ? "Nenhum alerta de segurança nesta semana."
        : `${alertCount} alerta(s) de segurança, ${criticalAlertCount} crítico(s). Veja no app.`,
      "Para ver os detalhes, abra o Tuvi Crianças no app.",
    ].join("\n"),
  };
}

export interface StoredReport {
  id: string;
  profileId: string;
  periodStart: Date;
  periodEnd: Date;
  /** Older reports lack some members. */
  body: Omit<WeeklyReport, "subjects" | "summaries"> &
    Partial<Pick<WeeklyReport, "subjects" | "summaries">>;
}

export function reportSummaryFor(stored: StoredReport): ReportSummary {
  const { id, profileId, periodStart, periodEnd, body } = stored;
  return {
    id,
    profileId,
    periodStart: periodStart.toISOString(),
    periodEnd: periodEnd.toISOString(),
    totalMinutes: wholeMinutes(body.totalSeconds),
    days: body.dailySeconds.map(({ day, seconds }) => ({
      date: day,
      minutes: wholeMinutes(seconds),
    })),
    subjects: body.subjects ?? [],
    safetyAlertCount: body.alertCount,
    summaries: body.visibility === "summary" ? (body.summaries ?? []) : null,
  };
}
