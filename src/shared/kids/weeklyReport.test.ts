import {
  buildWeeklyReport,
  reportSummaryFor,
  type WeekOfUse,
  weeklyReportEmail,
} from "./weeklyReport";

const week: WeekOfUse = {
  ageBand: "13-15",
  days: [
    { day: "2026-03-02", seconds: 90 },
    { day: "2026-03-01", seconds: 0 },
  ],
  subjects: [
    { subject: "matematica", count: 1 },
    { subject: "ciencias", count: 1 },
    { subject: "outras", count: 2 },
  ],
  alerts: [{ severity: "critical" }, { severity: "info" }],
  messageCount: 1,
};

test("a teenager's parent reads sentences instead of the conversations", () => {
  expect(buildWeeklyReport(week)).toMatchObject({
    dailySeconds: [{ day: "2026-03-01" }, { day: "2026-03-02" }],
    summaries: [
      "Conversou com o Tuvi em 1 dia, com 1 mensagem.",
      "Matérias: Outras matérias, Ciências, Matemática.",
      "2 alertas de segurança.",
    ],
  });
  const quiet = { ...week, days: [], subjects: [], alerts: [], messageCount: 0 };
  expect(buildWeeklyReport(quiet).summaries).toEqual([
    "Conversou com o Tuvi em 0 dias, com 0 mensagens.",
    "Nenhum alerta de segurança.",
  ]);
});

test("the app shows whole minutes, and sentences only to those who don't see the rest", () => {
  const stored = (ageBand: WeekOfUse["ageBand"]) => ({
    id: "r",
    profileId: "p",
    periodStart: new Date(0),
    periodEnd: new Date(1),
    body: buildWeeklyReport({ ...week, ageBand }),
  });
  expect(reportSummaryFor(stored("10-12"))).toMatchObject({ totalMinutes: 2, summaries: null });
  expect(reportSummaryFor(stored("13-15")).summaries).toHaveLength(3);
});

test("the e-mail tells of the week in four lines", () => {
  const long = { ...week, days: [{ day: "2026-03-01", seconds: 15_120 }] };
  const email = weeklyReportEmail({ report: buildWeeklyReport(long), name: "Ana\nBcc: x@y.z" });
  expect(email.subject).toBe("Relatório semanal de Ana Bcc: x@y.z");
  expect(email.text.split("\n")).toEqual([
    "Nesta semana, Ana Bcc: x@y.z usou o Tuvi por 4 h 12 min.",
    "Matérias: Outras matérias, Ciências, Matemática.",
    "2 alerta(s) de segurança, 1 crítico(s). Veja no app.",
    "Para ver os detalhes, abra o Tuvi Crianças no app.",
  ]);
});
