import { parseRunDiagnostic } from "./runDiagnostic";

const NOW = Date.UTC(2026, 0, 10);
/** In some time zones it is still January. */
const FIRST_OF_FEBRUARY = expect.stringMatching(/^(?:Jan 31|Feb 1), 2026, \d+:\d\d.[AP]M$/);

test.each([
  [
    "a provider's answer",
    `429: ${JSON.stringify({ error: { message: '{"Daily" limit}', metadata: { reset_at: "2026-02-01T10:30:00Z" } } })}`,
    { status: "429", message: "Daily limit", limit: "daily", resets: FIRST_OF_FEBRUARY },
  ],
  ["plain text", "503: Overloaded", { status: "503", message: "Overloaded" }],
  [
    "a status within",
    `{"status":"failed","code":402,"message":"No"}`,
    { status: "402", message: "No" },
  ],
  [
    "a reset named in words",
    "Weekly limit. Resets at 2026-02-01.",
    {
      message: "Weekly limit. Resets at 2026-02-01.",
      limit: "weekly",
      resets: FIRST_OF_FEBRUARY,
    },
  ],
  ["a reset that has passed", `{"message":"x","reset":"2026-01-09"}`, { message: "x" }],
  ["a day that doesn't exist", `{"message":"x","reset":"2026-02-30"}`, { message: "x" }],
  ["a status that is none", `{"code":1234,"message":"x"}`, { message: "x" }],
  ["nothing", "", {}],
])("%s", (_, details, expected) => {
  expect(parseRunDiagnostic(details, "en-US", NOW)).toEqual(expected);
});
