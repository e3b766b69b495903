/*
 * Drives the store of computer updates with a fake clock and a fake server, and counts how often
 * the list is asked for. The fake list answers with whatever a test has put in a shared variable,
 * or throws it if it is an error. Tests change that variable and then move the clock to the next
 * poll, so the order of these steps matters.
 */
import type { ComputerUpdate } from "@/contract/bots/computer";
import { computerUpdateStages, createComputerUpdates } from "./computerUpdates";

const update = (id: string, stage: ComputerUpdate["stage"] = "preparing"): ComputerUpdate => ({
  id,
  botId: "nora",
  name: "Nora",
  mode: "dedicated",
  action: "update",
  status: "running",
  stage,
});

let listed: ComputerUpdate[] | Error;
let polls: number;
const list = jest.fn(async () => {
  polls += 1;
  if (listed instanceof Error) throw listed;
  return listed;
});
/**
 * Starting always yields the update "new", whatever bot is given.
 */
const requests = { list, start: async () => update("new"), dismiss: async () => {} };

beforeEach(() => {
  jest.useFakeTimers();
  listed = [];
  polls = 0;
});
afterEach(() => void jest.useRealTimers());

const pollsWithin = async (ms: number) => {
  const before = polls;
  // The async form lets promises settle between timers; a poll sets the next timer only after its
  // answer has arrived.
  await jest.advanceTimersByTimeAsync(ms);
  return polls - before;
};

test("the list is asked for often only while something runs", async () => {
  const store = createComputerUpdates(requests);
  const stop = store.watch();
  await jest.advanceTimersByTimeAsync(14_000);
  // The first poll runs at once and finds nothing, so the next is due at 15 seconds.
  expect(polls).toBe(1);
  listed = [update("a")];
  await jest.advanceTimersByTimeAsync(1_000);
  expect(store.getSnapshot().updates).toEqual(listed);
  // A running update is polled every 1.5 seconds: 15 / 1.5 = 10.
  expect(await pollsWithin(15_000)).toBe(10);
  listed = [{ ...update("a"), status: "failed" }];
  await jest.advanceTimersByTimeAsync(1_500);
  // A failed update waits for the user, not the server, so the slow pace returns.
  expect(await pollsWithin(15_000)).toBe(1);
  stop();
  expect(await pollsWithin(60_000)).toBe(0);
});

// Columns are title, error, milliseconds until the deciding moment and polls expected in its last
// millisecond. A wish for ten minutes is capped at five.
test.each([
  ["a busy server", { status: 503, retryAfterMs: 60_000 }, 60_000, 1],
  ["a server that asks for ten minutes", { status: 503, retryAfterMs: 600_000 }, 300_000, 1],
  ["a server that refuses", { status: 403 }, 600_000, 0],
])("%s is asked again when it wishes", async (_, failure, wait, again) => {
  listed = Object.assign(new Error(), failure);
  const stop = createComputerUpdates(requests).watch();
  await jest.advanceTimersByTimeAsync(wait - 1);
  expect(polls).toBe(1);
  expect(await pollsWithin(1)).toBe(again);
  stop();
});

test("what was started here shows at once, and no older list takes it away", async () => {
  const store = createComputerUpdates(requests);
  let answer = (_: ComputerUpdate[]) => {};
  // Holds the first answer back until after the start, so that it arrives out of date.
  list.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)));
  const stop = store.watch();
  await store.start("nora");
  answer([]);
  await jest.advanceTimersByTimeAsync(0);
  expect(store.getSnapshot()).toEqual({ updates: [update("new")], openId: "new" });

  listed = [update("new", "saving")];
  await jest.advanceTimersByTimeAsync(1_500);
  expect(store.getSnapshot()).toEqual({ updates: listed, openId: "new" });
  listed = [];
  // The open update has left the list, so openId is cleared with it.
  await jest.advanceTimersByTimeAsync(1_500);
  expect(store.getSnapshot()).toEqual({ updates: [], openId: null });
  stop();
});

test("a recovery saves nothing", () => {
  expect(computerUpdateStages("update")).toHaveLength(5);
  expect(computerUpdateStages("recover")).toEqual([
    "preparing",
    "recreating",
    "restoring",
    "reconnecting",
  ]);
});
