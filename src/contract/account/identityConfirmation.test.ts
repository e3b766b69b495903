/*
 * Runs an action that fails a set number of times through the confirmation wrapper and checks what
 * the caller finally gets, either the result or the message of the error that ended it.
 */
import { runWithIdentityConfirmation } from "./identityConfirmation";

const unconfirmed = (attempt: number) =>
  Object.assign(new Error(`attempt ${attempt}`), { code: "IDENTITY_CONFIRMATION_REQUIRED" });

/** Fails with each of the errors in turn, then succeeds. */
const failing = (...errors: unknown[]) => {
  const left = [...errors];
  return async () => {
    // Each call uses up one error, so two errors make the retry fail as well.
    if (left.length > 0) throw left.shift();
    return "done";
  };
};

test.each([
  ["confirmed", [unconfirmed(1)], true, "done"],
  ["given up", [unconfirmed(1)], false, "attempt 1"],
  ["refused once more, which ends it", [unconfirmed(1), unconfirmed(2)], true, "attempt 2"],
  ["failed for another reason", [new Error("offline")], true, "offline"],
])("an action that was %s", async (_, errors, confirms, outcome) => {
  const result = runWithIdentityConfirmation(failing(...errors), async () => confirms);
  expect(await result.catch((error: Error) => error.message)).toBe(outcome);
});
