import { createChatQueues, settleReadBoundary } from "./readMarks";
import { formatTimeSeparator, timeSeparatorIds, unreadDividerMessageId } from "./separators";

const at = (time: string) => new Date(`2026-03-0${time}`).toISOString();

test("the time shows at a new day and after a quiet quarter of an hour", () => {
  const times = ["4T10:00", "4T10:14", "4T10:28", "4T10:43", "4T23:50", "5T00:05"];
  const messages = times.map((time, index) => ({ id: String(index), createdAt: at(time) }));
  const undated = [{ id: "undated" }, { id: "unreadable", createdAt: "soon" }];
  expect([...timeSeparatorIds([...undated, ...messages])]).toEqual(["0", "3", "4", "5"]);
});

test.each([
  ["5T08:00", "Today 8:00 AM"],
  ["4T20:30", "Yesterday 8:30 PM"],
  ["2T09:05", "Monday 9:05 AM"],
  ["6T07:00", "Mar 6, 7:00 AM"],
])("%s is read as %s", (time, text) => {
  const labels = { today: "Today", yesterday: "Yesterday" };
  const shown = formatTimeSeparator(at(time), "en-US", labels, new Date(at("5T12:00")));
  expect(shown.replace(/\s/g, " ")).toBe(text);
});

const message = (seq: number, role: "bot" | "user" = "bot") => ({ id: `m${seq}`, seq, role });

test.each([
  [
    "sits above the first unread reply",
    [message(40), message(41, "user"), message(42)],
    40,
    41,
    "m42",
  ],
  ["waits while older unread messages aren't loaded", [message(46)], 40, 45, null],
  ["spares a chat that is unread from its beginning", [message(1), message(2)], 0, null, null],
  ["is absent without a boundary", [message(1)], null, null, null],
])("the unread divider %s", (_, messages, readSeq, olderCursor, id) => {
  expect(unreadDividerMessageId(messages, readSeq, olderCursor)).toBe(id);
});

test("the first boundary of a visit stays", () => {
  const first = { visit: 2, seq: 10 };
  expect(settleReadBoundary({ visit: 1, seq: 5 }, 2, first)).toBe(first);
  expect(settleReadBoundary(first, 2, { visit: 2, seq: 12 })).toBe(first);
  expect(settleReadBoundary(first, 2, { visit: 1, seq: 12 })).toBe(first);
});

test("requests of one chat keep their order, and one that hangs holds up no other chat", async () => {
  const enqueue = createChatQueues(20);
  const order: string[] = [];
  const task =
    (name: string, work: Promise<unknown> = Promise.resolve()) =>
    async () => {
      order.push(name);
      await work;
    };
  void enqueue("a", task("hangs", new Promise(() => {})));
  const next = enqueue("a", task("next"));
  await enqueue("b", task("other chat"));
  await expect(enqueue("b", () => Promise.reject(new Error("no")))).rejects.toThrow("no");
  await next;
  expect(order).toEqual(["hangs", "other chat", "next"]);
});
