/*
 * Checks when a lost screen page is loaded anew, how its probe address is built, and how long the
 * wait for the page lasts. Reconnect decisions get their times as arguments and need no clock,
 * while the waiting tests run on fake timers that also drive Date.now, so durations can be
 * compared exactly.
 */
import {
  createScreenReconnect,
  createScreenReconnects,
  type ScreenPageState,
  screenProbeUrl,
  waitForScreenPage,
} from "./screenReconnect";

/**
 * A "load" step has no decision, as it only tells that a page begins to load.
 */
type Step = [state: ScreenPageState | "load", at: number, decision?: string];

// The reconnect at 10,000 blocks another until 40,000. The refusal at 39,999 doesn't use up the
// connection, so the report one millisecond later succeeds.
test.each<[string, Step[]]>([
  [
    "a page that was connected comes back, but not twice within half a minute",
    [
      ["connected", 0, "none"],
      ["disconnected", 10_000, "reconnect"],
      ["load", 11_000],
      ["connected", 12_000, "none"],
      ["disconnected", 39_999, "error"],
      ["disconnected", 40_000, "reconnect"],
    ],
  ],
  ["a page that never connected is an error", [["failed", 0, "error"]]],
  [
    "a page that fails after it was loaded anew is an error",
    [
      ["connected", 0, "none"],
      ["load", 1],
      ["connecting", 2, "none"],
      ["failed", 3, "error"],
    ],
  ],
])("%s", (_, steps) => {
  const reconnect = createScreenReconnect();
  for (const [state, at, decision] of steps) {
    if (state === "load") reconnect.loaded();
    else expect(reconnect.report(state, at)).toBe(decision);
  }
});

test("screens side by side don't share their reconnects", () => {
  const screens = createScreenReconnects();
  for (const key of ["a", "b"]) {
    screens.for(key).report("connected", 0);
    // With a shared limit, "b" would be refused, since "a" has just reconnected.
    expect(screens.for(key).report("disconnected", 1)).toBe("reconnect");
  }
});

// The parameter goes before the fragment, and an empty fragment keeps its "#".
test.each([
  ["https://x.test/a", "https://x.test/a?tuvi_probe=1"],
  ["https://x.test/a?b=1#c", "https://x.test/a?b=1&tuvi_probe=1#c"],
  ["https://x.test/a#", "https://x.test/a?tuvi_probe=1#"],
])("the probe of %s", (url, probe) => expect(screenProbeUrl(url)).toBe(probe));

describe("waiting for the page", () => {
  beforeEach(() => void jest.useFakeTimers());
  afterEach(() => void jest.useRealTimers());

  // Columns are title, answers, result and elapsed milliseconds. 502, 503 and null mean "look
  // again". The wait ends at 14 seconds, not 15, because the next look would fall on the deadline.
  test.each<[string, (number | null)[], string, number]>([
    ["it is back after two looks", [502, null, 200], "ready", 2_000],
    ["it leads elsewhere", [0], "refused", 0],
    ["it is gone", [404], "refused", 0],
    ["it stays away", [503], "timeout", 14_000],
  ])("%s", async (_, answers, result, after) => {
    const begun = Date.now();
    let look = 0;
    // The last answer repeats once the list is used up.
    const waiting = waitForScreenPage(
      async () => answers[Math.min(look++, answers.length - 1)] ?? null,
    ).then((ended) => [ended, Date.now() - begun]);
    // Longer than the 15 seconds allowed, so each wait has ended by then.
    await jest.advanceTimersByTimeAsync(20_000);
    expect(await waiting).toEqual([result, after]);
  });

  test("a look that hangs ends with the time there is, or with whoever waits", async () => {
    const looks: AbortSignal[] = [];
    const hang = (signal: AbortSignal) => {
      looks.push(signal);
      return new Promise<null>(() => {});
    };
    const late = waitForScreenPage(hang);
    await jest.advanceTimersByTimeAsync(15_000);
    expect(await late).toBe("timeout");

    const controller = new AbortController();
    const left = waitForScreenPage(hang, { signal: controller.signal });
    controller.abort();
    expect(await left).toBe("cancelled");
    // Both hanging looks are told to stop, whether time ran out or the caller gave up.
    expect(looks.map(({ aborted }) => aborted)).toEqual([true, true]);
  });
});
