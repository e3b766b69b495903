import { act, renderHook } from "@testing-library/react-native";
import type { FlatList } from "react-native";
import { useThreadSnapshot } from "../history/useThreadSnapshot";
import { latestThreadRowKey } from "./scrollBehavior";
import { useThreadListScroll } from "./useThreadListScroll";

const at = (y: number, height = 6_000) =>
  ({ nativeEvent: { contentOffset: { x: 0, y }, contentSize: { width: 400, height } } }) as never;

/** A chat of ten screens, with a list that only notes where it is sent. */
function openChat() {
  const scrollToOffset = jest.fn();
  const hook = renderHook(
    ({ newest }: { newest: string }) => {
      const history = useThreadSnapshot();
      const latestRowKey = latestThreadRowKey(newest);
      return useThreadListScroll({ history, anchor: 24, latestRowKey });
    },
    { initialProps: { newest: "m1" } },
  );
  const scroll = () => hook.result.current;
  scroll().list.current = { scrollToOffset } as unknown as FlatList;
  const on = () => scroll().liveListHandlers;
  const grow = (height: number) => act(() => on().onContentSizeChange(400, height));
  act(() => on().onLayout({ nativeEvent: { layout: { height: 600 } } } as never));
  grow(6_000);
  scrollToOffset.mockClear();
  const arrives = (newest: string) => {
    hook.rerender({ newest });
    grow(6_100);
  };
  return { ...hook, scroll, on, arrives, scrollToOffset };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));

test.each<[string, (on: ReturnType<typeof openChat>["on"]) => void, number]>([
  ["a pause", () => {}, 200],
  ["its momentum's end", (on) => on().onMomentumScrollEnd(at(10)), 0],
  ["a momentum that never says it has ended", (on) => on().onMomentumScrollBegin(at(10)), 1_000],
])("a message during a drag is followed after %s", (_, end, ms) => {
  const { on, arrives, scrollToOffset } = openChat();
  act(() => on().onScrollBeginDrag(at(0)));
  act(() => on().onScroll(at(20)));
  arrives("m2");
  act(() => on().onScrollEndDrag(at(10)));
  act(() => end(on));
  if (ms > 0) {
    pass(ms - 1);
    expect(scrollToOffset).not.toHaveBeenCalled();
    pass(1);
  }
  expect(scrollToOffset).toHaveBeenCalledWith({ offset: 0, animated: true });
});

test("the list's own way back is no scrolling away", () => {
  const { on, scroll, scrollToOffset } = openChat();
  act(() => on().onScrollBeginDrag(at(0)));
  act(() => on().onScrollEndDrag(at(900)));
  pass(200);
  expect(scroll().state.detached).toBe(true);
  act(() => scroll().follow(scroll().behavior.jumpToLatest()));
  act(() => on().onScroll(at(500)));
  expect(scroll().state.detached).toBe(false);
  expect(scrollToOffset).toHaveBeenCalledTimes(1);
});

test("a screen reader that goes back keeps its place, and growing content is no going back", () => {
  const { on, scroll, arrives, scrollToOffset } = openChat();
  act(() => on().onScroll(at(0)));
  act(() => on().onScroll(at(200, 6_200)));
  expect(scroll().state.detached).toBe(false);
  act(() => on().onScroll(at(400, 6_200)));
  pass(200);
  expect(scroll().state.detached).toBe(true);
  arrives("m2");
  expect(scroll().state.unread).toBe(true);
  expect(scrollToOffset).not.toHaveBeenCalled();
});
