import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { mergeThreadHistory, prependThreadHistoryPage, upsertMessageById } from "./historyMerge";
import {
  appendNewerThreadPage,
  forwardProbeAfterPage,
  leaveThreadWindow,
  openThreadWindow,
  threadWindowMessages,
} from "./historyWindow";

const message = (seq: number, id = `m${seq}`) => ({ id, seq, role: "bot", blocks: [] }) as never;
const live = { id: "progress:r1", role: "bot", blocks: [] } as never as ThreadMessage;
const thread = (seqs: number[], olderCursor: number | null = null, more: ThreadMessage[] = []) =>
  ({
    threadId: "t",
    messages: [...seqs.map((seq) => message(seq)), ...more],
    olderCursor,
  }) as never as ThreadSnapshot;
const seqs = ({ messages }: ThreadSnapshot) => messages.map(({ seq }) => seq);
const range = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, at) => from + at);

test("a refresh keeps older history only when it was asked for", () => {
  const shown = thread([1, 2, 3, 4], null);
  const fresh = thread([3, 4, 5], 3);
  expect(mergeThreadHistory(shown, fresh)).toBe(fresh);
  const merged = mergeThreadHistory(shown, fresh, true);
  expect(seqs(merged)).toEqual([1, 2, 3, 4, 5]);
  expect(merged.olderCursor).toBeNull();
  expect(mergeThreadHistory({ ...shown, threadId: "other" }, fresh, true)).toBe(fresh);
});

test("an older page goes before, unless the beginning is loaded", () => {
  const complete = thread([3, 4], null);
  expect(prependThreadHistoryPage(complete, thread([1, 2]))).toBe(complete);
  expect(seqs(prependThreadHistoryPage(thread([3, 4], 3), thread([1, 2, 3])))).toEqual([
    1, 2, 3, 4,
  ]);
});

test("a message is replaced in its place or added in order, above what is live", () => {
  const { messages } = thread([1, 2], null, [live]);
  expect(upsertMessageById(messages, message(9, "m1")).map(({ id }) => id)).toEqual([
    "m1",
    "m2",
    "progress:r1",
  ]);
  expect(upsertMessageById(messages, message(3)).map(({ id }) => id)).toEqual([
    "m1",
    "m2",
    "m3",
    "progress:r1",
  ]);
  expect(upsertMessageById(messages, message(0))[0]?.id).toBe("m0");
});

test("a window ends where a gap follows, and hides what is live", () => {
  const newest = thread([50, 51], 50, [live]);
  const { snapshot, newerCursor } = openThreadWindow(newest, thread(range(10, 20), 10));
  expect([newerCursor, snapshot.olderCursor]).toEqual([20, 10]);
  expect(threadWindowMessages(snapshot.messages, newerCursor)).toHaveLength(11);
  expect(openThreadWindow(newest, thread(range(40, 49), 40)).newerCursor).toBeNull();
  expect(seqs(leaveThreadWindow(snapshot, newerCursor))).toEqual([50, 51, undefined]);
  expect(leaveThreadWindow(thread([10, 11]), 20).olderCursor).toBe(21);
});

test.each<[string, number[], number | null, number | null]>([
  ["a page that covers the gap joins the newest messages", [], 49, null],
  ["a page that covers part of it does not", [], 30, 20],
  ["a page that touches the end speaks for itself", range(21, 30), null, 30],
  ["a page beyond a gap vouches for nothing", [25, 26], null, 20],
])("%s", (_, page, coverage, cursor) => {
  const opened = thread([19, 20, 50, 51]);
  expect(appendNewerThreadPage(opened, 20, thread(page), coverage).newerCursor).toBe(cursor);
});

test("a window that nothing moves stays the same object", () => {
  const opened = thread([19, 20, 50]);
  expect(appendNewerThreadPage(opened, 20, thread([19]), null).snapshot).toBe(opened);
});

test.each([
  ["joined", { nextCursor: null }, { stalled: false }],
  ["moved", { nextCursor: 30 }, { probe: 31, stalled: false }],
  ["unmoved", { nextCursor: 20 }, { stalled: true }],
  [
    "covered",
    { nextCursor: 20, reportedCoverage: 40 },
    { probe: 41, coverage: 40, stalled: false },
  ],
])("a window that has %s asks on or rests", (_, asked, expected) => {
  const before = { probe: 21, newerCursor: 20, reportedCoverage: null, carriedCoverage: null };
  expect(forwardProbeAfterPage({ ...before, ...asked })).toEqual(expected);
});
