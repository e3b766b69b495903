/*
 * Runs sample events through safeParse and looks only at whether each one passes, so the cases fix
 * which fields an event may and must have, and not the wording of an error.
 */
import { AnalyticsEvent } from "./analytics";

/**
 * Has no errorKind on purpose: alone it is an incomplete failure, and with one added it is
 * complete.
 */
const run = { name: "run_failed", trigger: "user" };
const connected = (provider: string) => ({ name: "model_connected", method: "api_key", provider });

test.each([
  ["a failure that says why", { ...run, errorKind: "other" }, true],
  ["a failure that doesn't", run, false],
  ["a start that tells of a failure", { ...run, name: "run_started", errorKind: "other" }, false],
  ["a known provider", connected("openai"), true],
  ["a provider that begins with a hyphen", connected("-a"), false],
  ["a provider of 65 letters", connected("a".repeat(65)), false],
  [
    "a view that tells more than the screen",
    { name: "screen_viewed", screen: "home", surface: "web", url: "/" },
    false,
  ],
  ["a survey that was skipped", { name: "signup_survey_answered", skipped: true }, true],
])("counts %s", (_, event, counted) => {
  expect(AnalyticsEvent.safeParse(event).success).toBe(counted);
});
