/*
 * Runs the subscription loop against scripted streams on a fake clock and checks which cursors it
 * asked for, which events it projected and which had effects. The helper plays one stream per
 * subscription and aborts the loop when none is left, so the last cursor logged belongs to the
 * call that ended the run. Tests replace single callbacks to bring about a missing copy or a
 * failing server.
 */
import type { ProductEvent } from "@/contract/thread/messagesAndEvents";
import { runThreadSubscription, type ThreadSubscription } from "./threadSubscription";

const event = (seq: number, threadId = "t") =>
  ({ id: `e${seq}`, seq, threadId, type: "thread.progress", payload: {} }) as ProductEvent;

/** Runs the loop over given streams; each call of `subscribe` takes the next one. */
async function follow(streams: ProductEvent[][], more: Partial<ThreadSubscription> = {}) {
  const stop = new AbortController();
  const log = { cursors: [] as number[], applied: [] as number[], effects: [] as number[] };
  // The copy stands at the head's cursor, so the loop starts live and needs no recovery.
  const copy = { threadId: "t", cursor: 5 };
  const ended = runThreadSubscription({
    signal: stop.signal,
    loadInitial: async () => ({ threadId: "t", cursor: 5 }),
    loadHead: async () => ({ threadId: "t", cursor: 5 }),
    currentSnapshot: () => copy,
    refresh: async () => {},
    applyEvent: ({ seq }) => log.applied.push(seq),
    onEvent: ({ seq }) => log.effects.push(seq),
    async subscribe(cursor) {
      log.cursors.push(cursor);
      const events = streams.shift();
      if (!events) stop.abort();
      return (async function* () {
        yield* events ?? [];
      })();
    },
    ...more,
  });
  // The fake clock has to move before the loop is awaited, or its waits would never end. 20
  // seconds cover the longest wait here, 10 seconds, and stay below the idle limit.
  await jest.advanceTimersByTimeAsync(20_000);
  await ended;
  return log;
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("a stream that ends is taken up where it stopped", async () => {
  const log = await follow([[event(6), event(7)], [event(8)]]);
  expect(log.cursors).toEqual([5, 7, 8]);
  expect(log.applied).toEqual([6, 7, 8]);
  expect(log.effects).toEqual([6, 7, 8]);
});

test("a copy that comes late gets each event once, and no effect happens twice", async () => {
  let copy: { threadId: string; cursor: number } | undefined;
  const log = await follow(
    [
      [event(6), event(7)],
      [event(7), event(8)],
    ],
    {
      currentSnapshot: () => copy,
      refresh: async () => {
        copy = { threadId: "t", cursor: 6 };
      },
    },
  );
  // Event 6 has its effect while there is no copy; the copy then arrives with 6 in it. The loop
  // goes back to 6, projects 7 without a second effect, and is live again from 8.
  expect(log.applied).toEqual([7, 8]);
  expect(log.effects).toEqual([6, 7, 8]);
  expect(log.cursors.slice(0, 2)).toEqual([5, 6]);
});

test("events of another thread have effects and are not shown", async () => {
  const log = await follow([[event(6, "other")]]);
  expect([log.applied, log.effects]).toEqual([[], [6]]);
});

test("nobody waits for a thread that never comes once the chat is left", async () => {
  const leaving = new AbortController();
  setTimeout(() => leaving.abort(), 1_000);
  // This signal replaces the helper's own, and the timer above aborts it in fake time.
  const never = { signal: leaving.signal, loadInitial: () => new Promise<undefined>(() => {}) };
  expect((await follow([], never)).cursors).toEqual([]);
});

test("a refusal ends the loop, and an overloaded server is given its time", async () => {
  const loadInitial = () => Promise.reject(Object.assign(new Error(), { status: 404 }));
  expect((await follow([[event(6)]], { loadInitial })).cursors).toEqual([]);

  const waits: number[] = [];
  const setTimer = jest.spyOn(globalThis, "setTimeout");
  const busy = Object.assign(new Error(), { status: 503, retryAfterMs: 10_000 });
  let refusals = 1;
  await follow([[event(6)]], {
    refresh: async () => {
      if (refusals-- > 0) throw busy;
    },
  });
  // Idle timers go through the same spy, so the delay that the server asked for has to be picked
  // out.
  for (const [, ms] of setTimer.mock.calls) if (ms === 10_000) waits.push(ms);
  expect(waits).toEqual([10_000]);
});
