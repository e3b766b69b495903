import { jumpOffset, offscreenUnreads, visibleRange } from "./jumpLayout";

const rows = (count: number, height = 72) =>
  Array.from({ length: count }, (_, at) => ({ y: at * height, height }));

test.each([
  ["whole rows", 72, 288, { first: 1, last: 3 }],
  ["half a row counts", 108, 252, { first: 1, last: 3 }],
  ["a third does not", 120, 240, { first: 2, last: 2 }],
  ["a view lower than half a row lies between two", 100, 120, { first: 2, last: 1 }],
  ["a view past the end", 900, 1000, { first: 5, last: 4 }],
])("%s", (_, top, bottom, expected) => {
  expect(visibleRange(rows(5), { top, bottom })).toEqual(expected);
});

test("nothing is known before a row is measured", () => {
  expect(visibleRange([undefined, undefined], { top: 0, bottom: 500 })).toBeUndefined();
});

test("who waits for the user comes before what is unread and nearer", () => {
  const signals = [
    { unread: 2, attention: 0 },
    { unread: 1, attention: 0 },
    { unread: 0, attention: 0 },
    { unread: 1, attention: 0 },
    { unread: 0, attention: 1 },
  ];
  expect(offscreenUnreads(signals, { first: 2, last: 2 })).toEqual({
    above: { kind: "unread", count: 3, index: 1 },
    below: { kind: "attention", count: 1, index: 4 },
  });
  expect(offscreenUnreads(signals, { first: 0, last: 4 })).toEqual({});
});

const room = { viewportHeight: 500, contentHeight: 2000, bottomInset: 20 };

test.each([
  ["up, with room for a pill below the row", "above", 1000, false, 1000 + 72 - 500 + 20 + 54],
  ["down, with room for a pill above the row", "below", 1000, false, 1000 - 54],
  ["down to the last row, at the very edge", "below", 1928, true, 1520],
  ["never above the start", "above", 72, false, 0],
] as const)("a jump goes %s", (_, direction, y, isLast, expected) => {
  expect(jumpOffset(direction, { y, height: 72 }, room, isLast)).toBe(expected);
});
