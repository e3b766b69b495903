import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { createRef } from "react";
import { ScrollView, Text, View } from "react-native";
import { MessagesFrame, ReadInFull, type WordsInFull } from "./ReadInFull";

const measuredAt = (top: () => number) => ({
  measureInWindow: (tell: (...box: number[]) => void) => tell(0, top(), 300, 300),
});

/** A box of 300 points in a chat that begins at 100. */
function show(height: number) {
  const words = createRef<WordsInFull>();
  const box = { top: 200 };
  const frame = { current: measuredAt(() => 100) as unknown as View };
  render(
    <MessagesFrame value={frame}>
      <ReadInFull ref={words}>
        <Text>cp a b</Text>
      </ReadInFull>
    </MessagesFrame>,
  );
  Object.assign(
    screen.UNSAFE_getAllByType(View)[0]?.instance ?? {},
    measuredAt(() => box.top),
  );
  const view = screen.UNSAFE_getByType(ScrollView);
  const scrollTo = jest.spyOn(view.instance, "scrollTo").mockImplementation(() => {});
  fireEvent(view, "contentSizeChange", 300, height);
  fireEvent(view, "layout", { nativeEvent: { layout: { height: 300 } } });
  const scroll = (y: number) => {
    const layoutMeasurement = { height: 300 };
    act(() => fireEvent.scroll(view, { nativeEvent: { contentOffset: { y }, layoutMeasurement } }));
  };
  return { words: words.current as WordsInFull, box, scroll, scrollTo };
}

test("long words are shown from where they were read to, until their end was in sight", () => {
  const { words, scroll, scrollTo } = show(700);
  const ends = [];
  while (words.readOn()) {
    const [{ y }] = scrollTo.mock.lastCall as unknown as [{ y: number }];
    scroll(Math.min(y, 400));
    ends.push(Math.min(y, 400) + 300);
  }
  expect(ends).toEqual([576, 700]);
  scroll(0);
  expect(words.readOn()).toBe(false);
});

test("what stands beyond the edges of the chat was not in sight", () => {
  const { words, box } = show(300);
  for (box.top of [60, 500]) {
    words.isInSight();
    expect(words.isInSight()).toBe(false);
  }
  box.top = 100;
  words.isInSight();
  expect(words.isInSight()).toBe(true);
  expect(words.readOn()).toBe(false);
});
