import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { readBack } from "./readBack";

/** Each page holds one message, which is the place before which it was asked for. */
const mockPages = jest.fn(async (_: string, { before = 9 }: { before?: number }) => ({
  threadId: "t",
  messages: [{ id: String(before) }],
  olderCursor: before > 6 ? before - 1 : before > 5 ? null : before,
}));
jest.mock("../rpc/rpc", () => ({
  rpc: (...asked: Parameters<typeof mockPages>) => mockPages(...asked),
}));

test.each([
  ["until something shows", undefined, "8", ["8", "9"], 7],
  ["to the beginning of the chat", undefined, "none", ["6", "7", "8", "9"], null],
  ["no further than the server leads", 5, "none", ["5"], 5],
])("reads back %s", async (_, before, wanted, ids, olderCursor) => {
  const isWanted = (messages: ThreadMessage[]) => messages.some(({ id }) => id === wanted);
  const page = await readBack({ botId: "b", ...(before && { before }) }, isWanted);
  expect(page.messages.map(({ id }) => id)).toEqual(ids);
  expect(page.olderCursor).toBe(olderCursor);
});
