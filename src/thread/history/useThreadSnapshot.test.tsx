import { act, renderHook } from "@testing-library/react-native";
import { setResponseStreamingPreference } from "@/client/preferences/appPreferences";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { useThreadSnapshot } from "./useThreadSnapshot";

const message = (id: string, text: string, botId?: string) => {
  const live = id.startsWith("progress:");
  const block: MessageBlock = { kind: live ? "progress" : "text", text };
  return { id, role: "bot", blocks: [block], ...(botId && { botId }) } as ThreadMessage;
};
const chat = (cursor: number, messages: ThreadMessage[]): ThreadSnapshot =>
  structuredClone({ threadId: "t1", botId: "scout", cursor, messages, olderCursor: 3, run: null });

function openChat() {
  const { result } = renderHook(useThreadSnapshot);
  const commit = (snapshot: ThreadSnapshot | null) =>
    act(() => result.current.commitSnap(snapshot));
  return { result, commit };
}
afterEach(() => act(() => setResponseStreamingPreference("off")));

test("only what differs is another object", () => {
  const { result, commit } = openChat();
  commit(chat(1, [message("m1", "Hi"), message("m2", "How are you?")]));
  const before = result.current.snap;
  commit(chat(2, [message("m1", "Hi"), message("m2", "How are you?")]));
  expect(result.current.snap).toBe(before);
  expect(result.current.slots.snap?.cursor).toBe(2);

  commit(chat(3, [message("m1", "Hi"), message("m2", "How is it?")]));
  expect(result.current.snap?.messages[0]).toBe(before?.messages[0]);
  expect(result.current.snap?.messages[1]?.blocks).toEqual([{ kind: "text", text: "How is it?" }]);
});

test("text that is being written shows when the user wants it, its bots always", async () => {
  const { result, commit } = openChat();
  commit(chat(1, []));
  commit(chat(1, [message("progress:r1", "Wri", "zoe"), message("progress:r2", "Al")]));
  expect(result.current.snap?.messages).toEqual([]);
  expect(result.current.composingBots).toBe("scout,zoe");
  await act(() => setResponseStreamingPreference("on"));
  expect(result.current.snap?.messages).toHaveLength(2);
});

test("words that come close together show together, or with whatever else comes", () => {
  jest.useFakeTimers();
  setResponseStreamingPreference("on");
  const { result, commit } = openChat();
  commit(chat(1, [message("progress:r1", "One")]));
  const drawn = result.current.snap;
  const shown = () => result.current.growing.get().map(({ blocks }) => blocks[0]);
  const grow = (text: string) =>
    act(() => result.current.commitSnap(chat(2, [message("progress:r1", text)]), true));
  grow("One two");
  grow("One two three");
  expect(shown()).toMatchObject([{ text: "One" }]);
  act(() => jest.advanceTimersByTime(100));
  expect(shown()).toMatchObject([{ text: "One two three" }]);
  // Nothing but the row of this answer has to be drawn for that.
  expect(result.current.snap).toBe(drawn);
  grow("One two three four");
  commit(chat(3, [message("m1", "One two three four.")]));
  expect(shown()).toEqual([]);
  expect(result.current.snap?.messages[0]?.blocks).toMatchObject([{ text: "One two three four." }]);
  jest.useRealTimers();
});

test("a cleared chat keeps whose it is, and drops answers that are on their way", () => {
  const { result, commit } = openChat();
  commit(chat(5, [message("m1", "Hi")]));
  act(() => result.current.clear());
  const empty = { botId: "scout", cursor: 5, messages: [], olderCursor: null, run: null };
  expect(result.current.snap).toMatchObject(empty);
  expect(result.current.slots.historyEpoch).toBe(1);
});
