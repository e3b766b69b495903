import { ThreadJumpAnchor } from "./jumpAnchor";

function anchorOn(messageId: string) {
  const anchor = new ThreadJumpAnchor();
  anchor.begin(messageId);
  return anchor;
}

test.each<[string, [id: string, y: number, index: number][], number | null]>([
  ["its row decides", [["m1", 500, 3]], 476],
  ["other rows don't", [["m2", 500, 3]], null],
  ["a row further down that reports 0 has no place yet", [["m1", 0, 3]], null],
  [
    "and keeps the one it had",
    [
      ["m1", 500, 3],
      ["m1", 0, 3],
    ],
    476,
  ],
  ["the first row does stand at 0", [["m1", 0, 0]], 0],
  ["nothing stands above the top", [["m1", 10, 1]], 0],
])("%s", (_, layouts, offset) => {
  const anchor = anchorOn("m1");
  for (const [id, y, index] of layouts) anchor.onMessageLayout(id, y, index, 24);
  expect(anchor.align(24)).toBe(offset);
  expect(anchor.blocksPaging).toBe(offset === null);
});

test("once released it holds nothing", () => {
  const anchor = anchorOn("m1");
  anchor.onMessageLayout("m1", 500, 3, 24);
  anchor.release();
  expect([anchor.holds, anchor.align(24), anchor.blocksPaging]).toEqual([false, null, false]);
});
