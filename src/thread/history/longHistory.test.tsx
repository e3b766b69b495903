/** Reading far back in a long chat: jumps, pages in both directions, and the way home. */
import { act, renderHook } from "@testing-library/react-native";
import { useState } from "react";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { threadWindowMessages } from "@/shared/thread/historyWindow";
import { latestThreadRowKey } from "../list/scrollBehavior";
import { useThreadListScroll } from "../list/useThreadListScroll";
import { applyThreadMessageJump, showLatestThread } from "./messageJump";
import { useThreadPaging } from "./useThreadPaging";
import { useThreadSnapshot } from "./useThreadSnapshot";

const PAGE = 20;
const mockStored: ThreadMessage[] = Array.from({ length: 200 }, (_, seq) => ({
  id: `m${seq}`,
  threadId: "t1",
  seq,
  role: "bot",
  blocks: [{ kind: "text", text: `Message ${seq}` }],
  createdAt: "2024-05-01T10:00:00Z",
}));
interface Asked {
  before?: number;
  around?: { messageId?: string; seq?: number };
}
const mockPageOf = ({ before = 200, around }: Asked) => {
  const middle = around && (around.seq ?? Number(around.messageId?.slice(1)));
  const start = Math.max(0, middle === undefined ? before - PAGE : middle - PAGE / 2);
  const messages = mockStored.slice(start, start + PAGE);
  const end = messages.at(-1)?.seq;
  const olderCursor = start > 0 ? start : null;
  return { threadId: "t1", messages, olderCursor, ...(around && { coveredThroughSeq: end }) };
};
const mockThread = { ...mockPageOf({}), botId: "scout", cursor: 900, run: null };
let mockGate: Promise<unknown> = Promise.resolve();
jest.mock("@/client/rpc/rpc", () => ({
  rpc: async (procedure: string, input: Asked) => {
    await mockGate;
    return procedure === "threads/get" ? mockThread : mockPageOf(input);
  },
}));
const mockScope = { apiBase: "", sessionGeneration: 0, selectionId: null };
jest.mock("@/client/cache/savedChats", () => ({ liveSavedChatsScope: async () => mockScope }));
jest.mock("@/client/cache/integrationsScope", () => ({ isIntegrationsScopeCurrent: () => true }));

const chatIds = { botId: "scout", groupId: undefined };

function useChat() {
  const [error, setError] = useState<string | null>(null);
  const history = useThreadSnapshot();
  const latestRowKey = latestThreadRowKey(history.snap?.messages.at(-1)?.id ?? null);
  const scroll = useThreadListScroll({
    history,
    anchor: 24,
    latestRowKey,
  });
  const chat = { history, scroll, setExpandedPeerMarkers: () => {} };
  const visibleMessages = history.snap?.messages ?? [];
  const paging = useThreadPaging({
    history,
    scroll,
    ...chatIds,
    visibleMessages,
    anchor: 24,
    setError,
    showLatest: () => showLatestThread(chat),
  });
  const shown = threadWindowMessages(visibleMessages, scroll.pinnedNewerCursor);
  const range = [shown[0]?.seq, shown.at(-1)?.seq];
  return { history, scroll, paging, range, chat, error };
}

function openChat() {
  const { result } = renderHook(useChat);
  act(() => result.current.history.commitSnap(mockThread));
  const jump = (...messageIds: string[]) =>
    act(async () => {
      const { chat } = result.current;
      const jumps = messageIds.map((messageId) =>
        applyThreadMessageJump(chat, { ...chatIds, messageId }),
      );
      await Promise.all(jumps);
    });
  /** The pinned page as a screen of 600 points with 50 for each row. */
  const readTo = (end: "end" | "top") =>
    act(async () => {
      const { paging, range } = result.current;
      const height = ((range[1] ?? 0) - (range[0] ?? 0) + 1) * 50;
      const y = end === "end" ? height - 600 : 0;
      const nativeEvent = {
        contentOffset: { x: 0, y },
        layoutMeasurement: { width: 400, height: 600 },
        contentSize: { width: 400, height },
      };
      const event = { nativeEvent } as never;
      paging.pinnedListHandlers.onScrollBeginDrag(event);
      paging.pinnedListHandlers.onScroll(event);
      paging.pinnedListHandlers.onScrollEndDrag(event);
    });
  return { result, jump, readTo };
}

test("a jump shows the messages around its target, alone", async () => {
  const { result, jump } = openChat();
  expect(result.current.range).toEqual([180, 199]);
  await jump("m50");
  expect(result.current.scroll).toMatchObject({ showPinnedPage: true, jumpTarget: "m50" });
  expect(result.current.range).toEqual([40, 59]);
});

test("reading on from there leads to the newest message, and then back to the live list", async () => {
  const { result, jump, readTo } = openChat();
  await jump("m150");
  await readTo("end");
  expect(result.current.range[0]).toBe(140);
  while (result.current.scroll.pinnedNewerCursor !== null) await readTo("end");
  expect(result.current.range).toEqual([140, 199]);
  expect(result.current.scroll.showPinnedPage).toBe(true);
  await readTo("end");
  expect(result.current.scroll.showPinnedPage).toBe(false);
});

test("the way back drops the stretch, so that older pages follow on the newest messages", async () => {
  const { result, jump } = openChat();
  await jump("m50");
  act(() => showLatestThread(result.current.chat));
  expect(result.current.range).toEqual([180, 199]);
  await act(() => result.current.paging.loadOlderMessages());
  expect(result.current.range).toEqual([160, 199]);
});

test("a page that grows below its message calls nobody back to it", async () => {
  const { result, jump } = openChat();
  await jump("m50");
  const scrollToOffset = jest.fn();
  const { scroll, paging } = result.current;
  scroll.pinnedList.current = { scrollToOffset } as never;
  const { onLayout, onContentSizeChange } = paging.pinnedListHandlers;
  await act(async () => onLayout({ nativeEvent: { layout: { height: 600 } } } as never));
  act(() => scroll.layoutJumpRow("m50", 500, 10));
  // The list looks at the row once more in the next frame.
  await act(() => new Promise<void>((done) => requestAnimationFrame(() => done())));
  scrollToOffset.mockClear();
  await act(async () => onContentSizeChange(400, 1_000));
  expect(scrollToOffset).toHaveBeenCalledWith({ offset: 476, animated: false });
  await act(async () => onContentSizeChange(400, 2_000));
  scrollToOffset.mockClear();
  await act(async () => onContentSizeChange(400, 3_000));
  expect(scrollToOffset).not.toHaveBeenCalled();
});

test("of two jumps only the later one counts", async () => {
  const { result, jump } = openChat();
  await jump("m50", "m100");
  expect(result.current.scroll.jumpTarget).toBe("m100");
  expect(result.current.range).toEqual([90, 109]);
});

test("a message that is gone shows the newest ones", async () => {
  const { result, jump } = openChat();
  await jump("m9999");
  expect(result.current.scroll.showPinnedPage).toBe(false);
  expect(result.current.range).toEqual([180, 199]);
});

test("a page that failed is no trouble any more once it is there", async () => {
  const { result, jump, readTo } = openChat();
  const load = () => act(() => result.current.paging.loadOlderMessages());
  for (const ask of [load, () => readTo("end")]) {
    mockGate = Promise.reject(new Error("No network"));
    await ask();
    expect(result.current.error).not.toBeNull();
    mockGate = Promise.resolve();
    await ask();
    expect(result.current.error).toBeNull();
    await jump("m100");
  }
});

test("an older page that comes too late is dropped", async () => {
  const { result } = openChat();
  let answer = () => {};
  mockGate = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await act(async () => {
    const page = result.current.paging.loadOlderMessages();
    result.current.history.slots.historyEpoch += 1;
    answer();
    await page;
  });
  expect(result.current.range).toEqual([180, 199]);
  expect(result.current.paging.loadingOlder).toBe(false);
});
