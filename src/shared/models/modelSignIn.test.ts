/*
 * Plays a provider's answers to the polling loop without real waiting, then checks that an aborted
 * attempt can't end the one that follows it.
 */
import {
  cancelModelOAuthAttempt,
  finishModelOAuthAttempt,
  waitForModelOAuthCompletion,
} from "./modelSignIn";

const pending = { status: "pending" } as const;
const ready = { status: "ready" } as const;

test.each([
  ["ends when the user has signed in", [pending, ready], ready],
  [
    "says what the provider says",
    [pending, { status: "error", error: "Denied" } as const],
    "Denied",
  ],
  ["gives up in the end", [pending, pending, pending], "Sign-in timed out. Try again."],
])("waiting %s", async (_, answers, outcome) => {
  const left = [...answers];
  // Once the answers run out this says ready, so a wait that asked a fourth time would succeed
  // instead of timing out.
  const check = async () => left.shift() ?? ready;
  const waiting = waitForModelOAuthCompletion(check, { attempts: 3, pollIntervalMs: 0 });
  expect(await waiting.catch((failure: Error) => failure.message)).toEqual(outcome);
});

test("a cancelled wait asks no more, and its late end leaves the next attempt alone", async () => {
  const holder = { current: new AbortController() as AbortController | null };
  const first = holder.current as AbortController;
  const check = jest.fn(async () => pending);
  const waiting = waitForModelOAuthCompletion(check, { signal: first.signal });
  const done = jest.fn();
  cancelModelOAuthAttempt(holder, done);
  await expect(waiting).rejects.toThrow();
  // The first question goes out before the abort; the check right after its answer throws, so no
  // delay begins.
  expect(check).toHaveBeenCalledTimes(1);
  holder.current = new AbortController();
  // The holder has a new controller by now, so the count stays at the one call from cancelling.
  finishModelOAuthAttempt(holder, first, done);
  expect(done).toHaveBeenCalledTimes(1);
  expect(holder.current).not.toBeNull();
});
