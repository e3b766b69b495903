import { act, renderHook } from "@testing-library/react-native";
import type { ProductEvent } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { activateUiLocale } from "@/i18n/activeLocale";
import { createHistorySlots } from "./historySlots";
import { useThreadLiveSubscription } from "./liveSubscription";

/** The streams that were asked for, each to be fed and ended by the test. */
interface Stream {
  target: object;
  cursor: number;
  signal: AbortSignal;
  send: (event: Partial<ProductEvent>) => void;
  end: (failure?: unknown) => void;
}
const mockStreams: Stream[] = [];
jest.mock("@/client/thread/subscribeThread", () => ({
  subscribeThread: (
    target: object,
    cursor: number,
    send: Stream["send"],
    signal: AbortSignal,
  ): Promise<void> =>
    new Promise((resolve, reject) => {
      const end = (failure?: unknown) => (failure ? reject(failure) : resolve());
      signal.addEventListener("abort", () => resolve());
      mockStreams.push({ target, cursor, signal, send, end });
    }),
}));
jest.mock("@/client/cache/savedChats", () => ({
  ...jest.requireActual("@/client/cache/savedChats"),
  savedChatsScope: async () => null,
}));

const snapshotAt = (cursor: number): ThreadSnapshot => ({
  threadId: "t1",
  botId: "scout",
  cursor,
  messages: [],
  olderCursor: null,
  run: null,
});
const latest = () => mockStreams.at(-1) as Stream;
const pass = (ms = 0) => act(() => jest.advanceTimersByTimeAsync(ms));

function openChat({ readOnly = false, failure }: { readOnly?: boolean; failure?: Error } = {}) {
  const slots = createHistorySlots();
  const commitSnap = jest.fn((snapshot: ThreadSnapshot | null) => {
    slots.snap = snapshot;
  });
  const refresh = jest.fn(async () => {
    commitSnap(snapshotAt(7));
    return slots.snap;
  });
  if (failure) refresh.mockRejectedValueOnce(failure);
  const props = {
    botId: "scout",
    readOnly,
    foreground: true,
    sessionEpoch: 1,
    history: { slots, commitSnap, setShowingSaved: jest.fn() },
    refresh,
    setError: jest.fn(),
    hearOfRun: jest.fn(),
    readVisibleTarget: { current: "scout" as string | null },
    markReadIfVisible: jest.fn(),
  };
  const hook = renderHook(useThreadLiveSubscription, { initialProps: props });
  const change = (next: Partial<typeof props>) => hook.rerender(Object.assign(props, next));
  return { ...props, ...hook, change, slots };
}

beforeAll(() => activateUiLocale("en"));
beforeEach(() => {
  jest.useFakeTimers();
  mockStreams.length = 0;
});
afterEach(() => jest.useRealTimers());

test("listens from where the first answer ends, and says so only while a stream is open", async () => {
  const { result, refresh } = openChat();
  expect(result.current.subscribed).toBe(false);
  await pass();
  expect(refresh).toHaveBeenCalledTimes(1);
  expect(latest()).toMatchObject({ target: { botId: "scout" }, cursor: 7 });
  expect(result.current.subscribed).toBe(true);
  latest().end();
  await pass();
  expect(result.current.subscribed).toBe(false);
});

test("waits longer after each silent attempt, and an event makes it patient again", async () => {
  openChat();
  await pass();
  for (const wait of [250, 500, 1000, 2000, 4000, 5000, 5000]) {
    const attempts = mockStreams.length;
    latest().end();
    await pass(wait - 1);
    expect(mockStreams).toHaveLength(attempts);
    await pass(1);
    expect(mockStreams).toHaveLength(attempts + 1);
  }
  latest().send({ type: "thread.meta", seq: 9 });
  latest().end();
  await pass(250);
  expect(latest().cursor).toBe(9);
});

test.each([
  ["a refusal is not the end", { status: 401 }, 250, 2],
  [
    "an overloaded server is given the time it asks for",
    { status: 503, retryAfterMs: 20_000 },
    19_999,
    1,
  ],
  ["and then asked again", { status: 503, retryAfterMs: 20_000 }, 20_000, 2],
])("%s", async (_, failure, ms, streams) => {
  openChat();
  await pass();
  latest().end(failure);
  await pass(ms);
  expect(mockStreams).toHaveLength(streams);
});

test("a server that goes on refusing is asked less and less often", async () => {
  openChat();
  await pass();
  const waits = Array.from({ length: 10 }, (_, at) => Math.min(250 * 2 ** at, 30_000));
  for (const wait of waits) {
    const attempts = mockStreams.length;
    latest().end({ status: 403 });
    await pass(wait - 1);
    expect(mockStreams).toHaveLength(attempts);
    await pass(1);
    expect(mockStreams).toHaveLength(attempts + 1);
  }
});

test("a chat opened without a network never replays old events once it is back", async () => {
  const { setError } = openChat({ failure: new Error("Network request failed") });
  await pass();
  expect(setError).toHaveBeenCalledWith("Could not reach the server");
  expect(mockStreams).toHaveLength(0);
  await pass(250);
  expect(mockStreams.map(({ cursor }) => cursor)).toEqual([7]);
});

test("back in the foreground it goes on from the last event, and refreshes once", async () => {
  const { change, refresh, slots, result } = openChat();
  await pass();
  latest().send({ type: "thread.meta", seq: 12 });
  const epoch = slots.historyEpoch;
  const left = latest();
  change({ foreground: false });
  await pass();
  expect(left.signal.aborted).toBe(true);
  expect(result.current.subscribed).toBe(false);
  refresh.mockClear();
  change({ foreground: true });
  await pass();
  expect(latest().cursor).toBe(12);
  expect(refresh).toHaveBeenCalledTimes(1);
  expect(slots.historyEpoch).toBe(epoch + 1);
});

test("another session forgets the cursor, and a stream that closes late doesn't count", async () => {
  const { change, refresh, result } = openChat();
  await pass();
  latest().send({ type: "thread.meta", seq: 40 });
  refresh.mockResolvedValue(snapshotAt(3));
  change({ sessionEpoch: 2 });
  await pass();
  expect(latest().cursor).toBe(3);
  expect(result.current).toMatchObject({ subscribed: true });
});

test("events of a chat that was left change nothing", async () => {
  const { history, unmount } = openChat();
  await pass();
  history.commitSnap.mockClear();
  unmount();
  latest().send({ type: "thread.cleared", seq: 8 });
  expect(history.commitSnap).not.toHaveBeenCalled();
});

test("each event has its effects", async () => {
  const chat = openChat();
  await pass();
  chat.refresh.mockClear();
  const { slots } = chat;

  latest().send({ type: "thread.message.created", seq: 8, payload: { role: "bot", blocks: [] } });
  expect(chat.readVisibleTarget.current).toBeNull();
  expect(chat.markReadIfVisible).toHaveBeenCalledTimes(1);

  for (const seq of [9, 10, 11]) latest().send({ type: "run.completed", seq, payload: {} });
  await pass();
  expect(chat.refresh).toHaveBeenCalledTimes(1);

  slots.expandedHistoryThread = "t1";
  latest().send({ type: "run.completed", seq: 12, payload: {} });
  await pass();
  expect(chat.refresh).toHaveBeenCalledTimes(1);

  const epoch = slots.historyEpoch;
  latest().send({ type: "thread.cleared", seq: 13, payload: {} });
  expect(slots).toMatchObject({ expandedHistoryThread: null, historyEpoch: epoch + 1 });
});

test("a read-only chat is fetched once and never opens a stream", async () => {
  const { refresh } = openChat({ readOnly: true });
  await pass(60_000);
  expect(refresh).toHaveBeenCalledTimes(1);
  expect(mockStreams).toHaveLength(0);
});
