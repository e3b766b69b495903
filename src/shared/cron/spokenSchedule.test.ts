/*
 * Checks the words for a schedule together with the claim that they tell when it runs next. The
 * first table holds schedules whose words suffice, the second those that need the next run beside
 * them.
 */
import { ENGLISH_CRON_LABELS } from "./description";
import { spokenSchedule } from "./spokenSchedule";

/**
 * Appends "…" when saysWhen is false, so one string checks both results.
 */
const spoken = (cron: string) => {
  const { text, saysWhen } = spokenSchedule(cron, ENGLISH_CRON_LABELS);
  return saysWhen ? text : `${text}, …`;
};

// Every 20 minutes until hour 18 last runs at 6:40 PM, because 59 - 59 % 20 is 40.
test.each([
  ["0 9 * * *", "Every day at 9:00 AM"],
  ["0 9,18 * * *", "Every day at 9:00 AM, Every day at 6:00 PM"],
  ["30 8,12 * * MON-FRI", "Weekdays at 8:30 AM, Weekdays at 12:30 PM"],
  ["0 9 * * sat,sun", "Weekends at 9:00 AM"],
  ["0 9 1,15 * *", "Monthly on the 1st at 9:00 AM, Monthly on the 15th at 9:00 AM"],
  ["0 9 24 12 *", "December 24 at 9:00 AM"],
  ["0 9 24 DEC ?", "December 24 at 9:00 AM"],
  ["0 9 1 */6 *", "January 1 at 9:00 AM, July 1 at 9:00 AM"],
  ["0 9-17 * * 1-5", "Weekdays 9:00 AM – 5:00 PM, Every hour"],
  ["*/20 8-18 * * *", "Every day 8:00 AM – 6:40 PM, Every 20 minutes"],
  ["* * * * *", "Every 1 minute"],
  ["0 */4 * * *", "Every 4 hours"],
])("%s reads %s", (cron, text) => {
  expect(spoken(cron)).toBe(text);
});

// Five hours are one more than are listed singly, so that row stays code.
test.each([
  ["@once", "One-time, …"],
  ["0 9 */2 * *", "Every 2 days at 9:00 AM, …"],
  ["0 9 29 2 *", "February 29 at 9:00 AM, …"],
  ["0 9 30 2 *", "Cron 0 9 30 2 *, …"],
  ["0 9 L * *", "Cron 0 9 L * *, …"],
  ["0 9 1 * 1", "Cron 0 9 1 * 1, …"],
  ["0 1,2,3,4,5 * * *", "Cron 0 1,2,3,4,5 * * *, …"],
  ["0 17-9 * * *", "Cron 0 17-9 * * *, …"],
  ["0 9 * * 1#1", "Cron 0 9 * * 1#1, …"],
  ["soon", "Cron soon, …"],
])("%s needs its next run: %s", (cron, text) => {
  expect(spoken(cron)).toBe(text);
});
