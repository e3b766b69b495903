/*
 * Plays the part of a scroll view for `useDrawnRows`. `Page` hands out the handlers of its room,
 * `open` feeds them sizes and offsets as a device would, and the number of drawn rows is read back
 * from the text. Every row counts as 50 high.
 */
import { act, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { ScrollRoomContext, useDrawnRows, useScrollRoom } from "./useDrawnRows";

const ROW = 50;

function Rows({ total }: { total: number }) {
  return <Text>{useDrawnRows(total)}</Text>;
}

function Page({ total }: { total: number }) {
  const room = useScrollRoom();
  scrolling = room.scrolling;
  return (
    <ScrollRoomContext value={room}>
      <Rows total={total} />
    </ScrollRoomContext>
  );
}
let scrolling: ReturnType<typeof useScrollRoom>["scrolling"];

/** A window of that height, which tells the size of all that is drawn until nothing more is. */
function open(total: number, height: number) {
  jest.useFakeTimers();
  render(<Page total={total} />);
  const drawn = () => Number(screen.getByText(/\d/).props.children);
  const settle = () => {
    // The inner loop reports the content's size until the count stands still. The outer one then
    // lets 200 ms pass, more than the room waits before it checks, and goes on if that drew more.
    for (let told = 0; told !== drawn(); act(() => jest.advanceTimersByTime(200))) {
      while (told !== drawn()) {
        told = drawn();
        act(() => scrolling.onContentSizeChange(400, Math.max(height, told * ROW)));
      }
    }
  };
  const scrollTo = (y: number) => {
    act(() => scrolling.onScroll({ nativeEvent: { contentOffset: { x: 0, y } } } as never));
    settle();
  };
  act(() => scrolling.onLayout({ nativeEvent: { layout: { width: 400, height } } } as never));
  settle();
  return { drawn, scrollTo };
}

// At 600 high, 20 rows leave 400 below, more than the half screen wanted at rest. At 2000 high it
// takes 60 rows to leave 1000.
test.each([
  ["a short list is drawn whole", 12, 800, 12],
  ["a long one begins with a few rows", 1_000, 600, 20],
  ["a tall window is filled, although nobody can scroll there", 1_000, 2_000, 60],
])("%s", (_, total, height, expected) => {
  expect(open(total, height).drawn()).toBe(expected);
});

// Once scrolled, three screens are wanted ahead, here 2400. At offset 200, 60 rows leave 2000 and
// 80 leave 3000.
test("whoever scrolls has rows ahead, down to the last", () => {
  const { drawn, scrollTo } = open(100, 800);
  scrollTo(200);
  expect(drawn()).toBe(80);
  scrollTo(80 * ROW - 800);
  expect(drawn()).toBe(100);
});
