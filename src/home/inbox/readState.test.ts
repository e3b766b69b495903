import {
  applyUnreadOverrides,
  createLatestQueue,
  inboxRowActionList,
  withoutArchiving,
} from "./readState";

/** Records what is sent. Each sending waits until it is let go. */
function mailbox() {
  const sent: boolean[] = [];
  const waiting: (() => void)[] = [];
  const settle = jest.fn();
  const queue = createLatestQueue<boolean>();
  const send = (value: boolean) =>
    queue(
      "bot:nora",
      value,
      (each) => {
        sent.push(each);
        return new Promise((done) => waiting.push(done));
      },
      settle,
    );
  const arrive = async () => {
    waiting.shift()?.();
    await new Promise(setImmediate);
  };
  return { sent, settle, send, arrive };
}

test.each([
  ["a change of mind follows the first request", [false, true], [false, true]],
  ["a change back and forth needs no second one", [false, true, false], [false]],
])("%s", async (_, taps, expected) => {
  const { sent, settle, send, arrive } = mailbox();
  for (const tap of taps) void send(tap);
  await arrive();
  expect(settle).toHaveBeenCalledTimes(expected.length === 1 ? 1 : 0);
  await arrive();
  expect(sent).toEqual(expected);
  expect(settle).toHaveBeenCalledTimes(1);
});

test("a refused request ends the row, and the next tap begins anew", async () => {
  const queue = createLatestQueue<boolean>();
  const settle = jest.fn();
  const refuse = () => Promise.reject(new Error("no"));
  await expect(queue("a", true, refuse, settle)).rejects.toThrow("no");
  const run = jest.fn(async () => {});
  await queue("a", true, run, settle);
  expect(run).toHaveBeenCalledTimes(1);
  expect(settle).toHaveBeenCalledTimes(2);
});

test("chats that nobody touched stay the same objects", () => {
  const nora = { id: "nora", unread: true };
  const milo = { id: "milo", unread: false };
  const chats = [nora, milo];
  expect(applyUnreadOverrides("bot", chats, new Map())).toBe(chats);
  expect(withoutArchiving("bot", chats, new Set())).toBe(chats);
  const overrides = new Map([
    ["bot:nora", true],
    ["bot:milo", true],
    ["group:nora", false],
  ]);
  const marked = applyUnreadOverrides("bot", chats, overrides);
  expect(marked).toEqual([nora, { id: "milo", unread: true }]);
  expect(marked[0]).toBe(nora);
  expect(withoutArchiving("bot", chats, new Set(["bot:milo", "group:nora"]))).toEqual([nora]);
});

test.each([
  [{ unread: true, pinned: true }, ["read", "archive", "unpin"]],
  [{ unread: false, pinned: false }, ["unread", "archive", "pin"]],
])("the actions for %j", (chat, expected) => {
  expect(inboxRowActionList(chat)).toEqual(expected);
});
