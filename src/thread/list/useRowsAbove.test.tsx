import { act, renderHook } from "@testing-library/react-native";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { useRowsAbove } from "./useRowsAbove";

const messagesFrom = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, at) => ({
    id: `m${first + at}`,
    blocks: [],
  })) as unknown as ThreadMessage[];

function jumpTo(targetId: string) {
  const { result, rerender } = renderHook(
    (messages: ThreadMessage[]) => ({ messages, ...useRowsAbove(messages, targetId) }),
    { initialProps: messagesFrom(50, 99) },
  );
  return {
    rerender,
    scrollTo: (offset: number) => act(() => result.current.onScrolledTo(offset)),
    first: () => result.current.messages[result.current.begin]?.id,
    layOut: () => act(() => result.current.onContentSizeChange()),
    drawn: () => result.current.drawn,
  };
}

test("the rows above a hit come in a screen at a time, as the reader nears them", () => {
  const { first, layOut, scrollTo, drawn, rerender } = jumpTo("m75");
  expect(first()).toBe("m75");
  layOut();
  const above = first();
  expect(above).not.toBe("m75");
  expect(drawn()).toBeGreaterThanOrEqual(25);
  // The list has yet to say where the hit stands now.
  layOut();
  expect(first()).toBe(above);
  scrollTo(5_000);
  expect(first()).toBe(above);
  for (let at = 0; at < 3; at += 1) scrollTo(0);
  expect(first()).toBe("m50");
  rerender(messagesFrom(0, 99));
  expect(first()).not.toBe("m50");
  expect(first()).not.toBe("m0");
});

test("the last messages of a chat fill the screen with those before them", () => {
  expect(jumpTo("m98").first()).not.toBe("m98");
});
