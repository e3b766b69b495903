import { formatCron } from "@/shared/cron/description";
import { activateUiLocale } from "./activeLocale";
import { cronLabels } from "./cronLabels";

afterAll(() => activateUiLocale("en"));

test.each([
  ["de", "*/1 * * * *", "Jede Minute"],
  ["de", "*/5 * * * *", "Alle 5 Minuten"],
  ["ru", "*/1 * * * *", "Каждую минуту"],
  ["es", "0 1 * * *", "Todos los días a la 1:00"],
  ["es", "0 11 * * *", "Todos los días a las 11:00"],
  ["pt-BR", "0 1 * * *", "Todos os dias à 1:00"],
])("a schedule reads naturally in %s: %s", (locale, cron, text) => {
  activateUiLocale(locale);
  expect(formatCron(cron, cronLabels())).toBe(text);
});
