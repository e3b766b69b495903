/*
 * Pins the English wording of cron text to exact strings, including expressions that have no words
 * and stay code. A second table sends cron text through a preset and back, and expects it
 * unchanged.
 */
import { formatCron } from "./description";
import { cronFromPreset, presetFromCron } from "./presets";

// Blanks around the text are trimmed, and a sixth field leaves the words as they were.
test.each([
  ["*/15 * * * *", "Every 15 minutes"],
  ["*/1 * * * *", "Every 1 minute"],
  ["0 */6 * * *", "Every 6 hours"],
  ["30 */6 * * *", "Every 6 hours at :30"],
  ["30 */5 * * *", "Cron 30 */5 * * *"],
  ["5 * * * *", "Every hour at :05"],
  ["0 0 * * *", "Every day at 12:00 AM"],
  ["0 9 * * 1", "Every Monday at 9:00 AM"],
  ["0 21 * * 0,6", "Weekends at 9:00 PM"],
  ["0 9 * * 5-7", "Friday to Sunday at 9:00 AM"],
  ["0 9 * * 1,3,5", "Every Monday, Wednesday and Friday at 9:00 AM"],
  ["0 9 11 * *", "Monthly on the 11th at 9:00 AM"],
  ["0 9 22 * *", "Monthly on the 22nd at 9:00 AM"],
  ["0 9 1 * 1", "Cron 0 9 1 * 1"],
  ["0 9 * * 8", "Cron 0 9 * * 8"],
  [" @once ", "One-time"],
  ["", "Cron */3 * * * *"],
  ["0 9 * * * 2024", "Every day at 9:00 AM"],
])("%s reads %s", (cron, text) => {
  expect(formatCron(cron)).toBe(text);
});

// The last one names a month, so it comes back only because Advanced keeps the text itself.
test.each(["0 * * * *", "30 12 * * 1-5", "5 0 1 * *", "0 0 */3 * *", "0 9 * 6 *"])(
  "%s comes back from its preset",
  (cron) => {
    expect(cronFromPreset(presetFromCron(cron))).toBe(cron);
  },
);
