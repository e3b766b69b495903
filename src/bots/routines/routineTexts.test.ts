import type { Routine } from "@/contract/bots/routines";
import { activateUiLocale } from "@/i18n/activeLocale";
import { routineRowDetail, routineStatusLine } from "./routineTexts";

const routine = (more: Partial<Routine>): Routine => ({
  id: "r",
  botId: "b",
  name: "News",
  prompt: "",
  crons: [],
  timezone: "Europe/Berlin",
  active: true,
  notify: true,
  webhookEnabled: false,
  githubEnabled: false,
  messageProvider: null,
  modelProvider: null,
  modelId: null,
  thinkingLevel: null,
  watch: null,
  watchState: null,
  lastRunAt: null,
  nextRunAt: null,
  createdAt: "",
  ...more,
});

const busy = routine({ crons: ["0 9 * * 1-5", "0 18 * * 5"], webhookEnabled: true });

test("all that sets a routine off, and its time zone where that is not the device's", () => {
  activateUiLocale("en");
  const triggers = "Weekdays at 9:00 AM, Every Friday at 6:00 PM, Webhook";
  expect(routineStatusLine(busy)).toBe(`Active, ${triggers} (Europe/Berlin)`);
  expect(routineRowDetail(busy, "Europe/Berlin")).toBe(triggers);
  expect(routineRowDetail(busy)).toBe(`${triggers} (Europe/Berlin)`);
  const zone = { active: false, timezone: "Asia/Calcutta", crons: ["0 * * * *"] };
  expect(routineRowDetail(routine(zone), "Asia/Kolkata")).toBe("Every hour, Paused");
  expect(routineRowDetail(routine(zone), "UTC")).toBe("Every hour (Asia/Calcutta), Paused");
  expect(routineRowDetail(routine({ ...zone, crons: [] }), "UTC")).toBe("Asia/Calcutta, Paused");
});

test.each([
  ["de", "Montag bis Freitag um 9:00 Uhr, Jeden Freitag um 18:00 Uhr, Webhook"],
  ["ru", "По будням в 9:00, Каждую неделю: пятница в 18:00, Вебхук"],
  ["ja", "平日 9:00, 毎週金曜日 18:00, Webhook"],
])("a schedule in %s", (locale, text) => {
  activateUiLocale(locale);
  expect(routineRowDetail(busy, "Europe/Berlin").replace(/0(?=\d:)/g, "")).toBe(text);
});

test.each([
  ["de", "*/5 * * * *", "Alle 5 Minuten"],
  ["ru", "0 */2 * * *", "Каждые 2 часа"],
  ["ja", "*/5 * * * *", "5分ごと"],
  ["zh-CN", "0 9 * * 1,3,5", "每周一、周三和周五 9:00"],
  ["es", "0 9 * * 2-4", "De martes a jueves a las 9:00"],
  ["pt-BR", "0 9 1 * *", "Todo mês no dia 1 às 9:00"],
])("in %s %s reads %s", (locale, cron, text) => {
  activateUiLocale(locale);
  const detail = routineRowDetail(routine({ crons: [cron] }), "Europe/Berlin");
  expect(detail.replace(/0(?=\d:)/g, "")).toBe(text);
});

test.each([
  ["en", ["@once"], "One-time, Mar 28, 2027, 9:30 AM (Europe/Berlin)"],
  ["de", ["@once"], "Einmalig, 28. März 2027, 9:30 (Europe/Berlin)"],
  ["ja", ["0 9 L * *"], "Cron 0 9 L * *, 2027年3月28日 9:30 (Europe/Berlin)"],
  ["ru", ["0 9 24 12 *"], "24 декабря в 9:00 (Europe/Berlin)"],
  ["zh-CN", ["0 9 24 12 *"], "12月24日 9:00 (Europe/Berlin)"],
])("in %s, far away, %j says %s", (locale, crons, text) => {
  activateUiLocale(locale);
  // The clocks change that night.
  const detail = routineRowDetail(
    routine({ crons, nextRunAt: "2027-03-28T07:30:00Z" }),
    "Asia/Tokyo",
  );
  expect(detail.replace(/\s/g, " ").replace(/0(?=\d:)/g, "")).toBe(text);
});
