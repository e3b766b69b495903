import { act, renderHook } from "@testing-library/react-native";
import type { LiveListHandlers } from "../types";
import { useReadersPlace } from "./useReadersPlace";

const nothing = () => {};
const handlers: LiveListHandlers = {
  onLayout: nothing,
  onContentSizeChange: nothing,
  onScroll: nothing,
  onScrollBeginDrag: nothing,
  onScrollEndDrag: nothing,
  onMomentumScrollBegin: nothing,
  onMomentumScrollEnd: nothing,
};

/** A chat whose answers marked with "+" still grow, the newest first. */
function read(items: string, list: object = {}) {
  const isGrowing = (item: string) => item.endsWith("+");
  const { result } = renderHook(() =>
    useReadersPlace({
      list: { current: list as never },
      items: items.split(" "),
      isGrowing,
      isReading: true,
      handlers,
    }),
  );
  return result;
}

test.each([
  ["nothing grows", "a b c", 2, 0],
  ["above what grows", "a+ b+ c d", 3, 2],
  ["in an answer that grows", "a+ b+ c d", 0, 1],
  ["what was written below an answer that grows", "own a+ c d", 0, 0],
  ["above it, with own words below", "own a+ c d", 3, 2],
])("a reader keeps the place: %s", (_, items, index, held) => {
  const result = read(items);
  const viewableItems = [{ index }] as never;
  act(() => result.current.onViewableItemsChanged?.({ viewableItems, changed: [] }));
  expect(result.current.maintainVisibleContentPosition?.minIndexForVisible).toBe(held);
});

test("the line in the middle is there again when the phone has been turned", () => {
  jest.useFakeTimers();
  const row = (offsetTop: number, offsetHeight: number) => ({
    offsetTop,
    offsetHeight,
    offsetWidth: 400,
    isConnected: true,
    childElementCount: 1,
  });
  const rows = [row(0, 100), row(100, 2_000)];
  const scrollToOffset = jest.fn();
  const scroller = { clientHeight: 800, firstElementChild: { children: rows } };
  const result = read("a b", { scrollToOffset, getNativeScrollRef: () => scroller });
  result.current.onScroll({ nativeEvent: { contentOffset: { y: 200 } } } as never);
  jest.advanceTimersByTime(200);
  result.current.onContentSizeChange(400, 2_100);
  expect(scrollToOffset).not.toHaveBeenCalled();

  Object.assign(rows[0] ?? {}, row(0, 60), { offsetWidth: 800 });
  Object.assign(rows[1] ?? {}, row(60, 1_000), { offsetWidth: 800 });
  scroller.clientHeight = 300;
  result.current.onLayout({} as never);
  // A quarter of the long answer was below the middle of the view.
  expect(scrollToOffset).toHaveBeenCalledWith({ offset: 60 + 250 - 150, animated: false });
  jest.useRealTimers();
});
