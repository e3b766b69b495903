/*
 * Checks when waiting work is reminded of or stopped, which status changes are legal, and when a
 * message may pass a waiting run. The ages sit right at the limits.
 */
import { canTransition, isConversationalRun, messageBypassesTakeoverWait } from "./runStatus";
import { stuckWorkAction, stuckWorkAgeMs, stuckWorkReminder } from "./stuckWork";

// Queued work expires after 24 hours although it was reminded of. A takeover one millisecond short
// of 30 minutes is still left alone.
test.each([
  ["waiting_input", 14_400_000, false, "notify"],
  ["waiting_input", 14_400_000, true, "none"],
  ["queued", 86_400_000, true, "expire"],
  ["waiting_takeover", 1_799_999, false, "none"],
  ["waiting_takeover", 1_800_000, false, "expire"],
])("%s for %d ms, reminded %s: %s", (status, ageMs, alreadyNotified, action) => {
  expect(stuckWorkAction({ status, ageMs, alreadyNotified })).toBe(action);
});

test("a reminder names the bot, and an unreadable date has no age", () => {
  expect(stuckWorkReminder("waiting_takeover", "  Scout ")).toEqual({
    kind: "takeover",
    title: "Scout still needs you",
    body: "The screen has been waiting.",
  });
  expect(stuckWorkAgeMs("soon", new Date())).toBe(0);
});

// "constructor" is a member that plain objects inherit, so it must not be found as a status.
test.each([
  ["failed", "queued", true],
  ["running", "leased", true],
  ["queued", "running", false],
  ["running", "running", false],
  ["constructor", "queued", false],
])("a run may go from %s to %s: %s", (from, to, legal) => {
  expect(canTransition(from, to)).toBe(legal);
});

test("a message passes a run that nobody talks to", () => {
  const waiting = (trigger: string) => ({ status: "waiting_takeover", trigger });
  expect(messageBypassesTakeoverWait(waiting("user"))).toBe(false);
  expect(messageBypassesTakeoverWait(waiting("routine"))).toBe(true);
  // With the second argument false, who started the run no longer matters, only that it waits for
  // a takeover.
  expect(messageBypassesTakeoverWait(waiting("user"), false)).toBe(true);
  expect(isConversationalRun(undefined)).toBe(true);
});
