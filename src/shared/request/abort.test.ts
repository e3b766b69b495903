/*
 * Checks waits, deadlines, abandoned operations and combined signals. Fake timers stand in for the
 * clock, so time passes only where a test advances it and the limits can be checked to the
 * millisecond.
 */
import { abortableDelay, anySignal, requestDeadline, withAbort } from "./abort";

/**
 * Never settles, so only the signal can end a wait for it.
 */
const never = new Promise<never>(() => {});

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("a wait ends with its time or with its signal, and never fails", async () => {
  const timed = abortableDelay(100);
  jest.advanceTimersByTime(100);
  await timed;

  const controller = new AbortController();
  const abandoned = abortableDelay(100, controller.signal);
  controller.abort();
  await abandoned;
  // The signal has already aborted, and no time is advanced, so this hangs unless the wait ends at
  // once.
  await abortableDelay(100, controller.signal);
  // An abandoned wait must also clear its timer, or one would still be counted.
  expect(jest.getTimerCount()).toBe(0);
});

test("a deadline aborts with its message, or with its parent's reason", () => {
  const late = requestDeadline(100, "Too late.");
  jest.advanceTimersByTime(100);
  expect(late.signal.reason).toEqual(new Error("Too late."));

  const parent = new AbortController();
  const inTime = requestDeadline(100, "Too late.", parent.signal);
  const over = requestDeadline(100, "Too late.", parent.signal);
  // Once disposed, a deadline no longer follows its parent, so the abort below leaves it alone.
  over.dispose();
  parent.abort("left");
  expect([inTime.signal.reason, over.signal.aborted]).toEqual(["left", false]);
  expect(requestDeadline(100, "Too late.", parent.signal).signal.reason).toBe("left");
});

test("a deadline begins anew with each piece of news, and null is none", () => {
  const patient = requestDeadline(100, "Too late.");
  const endless = requestDeadline(null, "Too late.");
  jest.advanceTimersByTime(99);
  patient.renew();
  // By now 198 ms have passed, but only 99 since the renewal. One more makes 100.
  jest.advanceTimersByTime(99);
  expect(patient.signal.aborted).toBe(false);
  jest.advanceTimersByTime(1);
  expect([patient.signal.aborted, endless.signal.aborted]).toEqual([true, false]);
});

test("waiting for an operation stops with the signal", async () => {
  const controller = new AbortController();
  const { signal } = controller;
  await expect(withAbort(Promise.resolve(1), signal)).resolves.toBe(1);
  const waiting = withAbort(never, signal);
  controller.abort("left");
  await expect(waiting).rejects.toBe("left");
  // With the signal already aborted, its reason wins over the operation's own failure.
  await expect(withAbort(Promise.reject(new Error("unheard")), signal)).rejects.toBe("left");
});

describe.each([
  ["with the platform's own", AbortSignal.any],
  ["without it", undefined],
])("any of several signals, %s", (_, own) => {
  // Kept from before the replacement, so that it can be put back after each test.
  const { any } = AbortSignal;
  beforeEach(() => Object.assign(AbortSignal, { any: own }));
  afterEach(() => Object.assign(AbortSignal, { any }));

  test("aborts with the first that does", () => {
    const [first, second] = [new AbortController(), new AbortController()];
    const signals = [first.signal, second.signal];
    const either = anySignal(signals);
    expect(either.aborted).toBe(false);
    second.abort("second");
    first.abort("first");
    // The combined signal keeps the reason that came first in time, "second". One made after both
    // have aborted takes the first in the list.
    expect([either.reason, anySignal(signals).reason]).toEqual(["second", "first"]);
  });
});
