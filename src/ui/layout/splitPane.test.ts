/*
 * Pins down the arithmetic of the split window: pane widths, hinges, gutters, and when a screen
 * closes. Most cases call pure functions with sizes right at a limit. The last test works on the
 * shared `pane` store and a mocked read of the storage, so its steps depend on their order.
 */
import { secureStorage } from "@/platform/secureStorage";
import {
  chooseInboxWidth,
  closesSplitPane,
  inboxPaneWidth,
  loadInboxWidth,
  pane,
  readableGutters,
  splitPaneLayout,
  tabletopLayout,
} from "./splitPane";

// Without a choice it is a third of the window, held between 300 and 380, but the content keeps
// 360: at 600 wide only 240 are left. A choice of 900 in 1000 ends at 640 for the same reason.
test.each([
  [600, undefined, 240],
  [900, undefined, 300],
  [1024, undefined, 341],
  [1200, undefined, 380],
  [1000, 100, 240],
  [1000, 900, 640],
])("a window %d wide with the choice %s has a pane of %d", (width, chosen, pane) => {
  expect(inboxPaneWidth(width, chosen)).toBe(pane);
});

// The pane needs 240 and the content 360. A hinge at 239 misses the first by one, and one at 601
// leaves 1000 - 601 - 40 = 359. Both fall back to a third of the window, 333.
test.each([
  ["in the middle", { x: 480, width: 40 }, { inboxWidth: 480, gap: 40, folded: true }],
  ["too far left", { x: 239, width: 40 }, { inboxWidth: 333, gap: 0, folded: false }],
  ["too far right", { x: 601, width: 40 }, { inboxWidth: 333, gap: 0, folded: false }],
  ["without a place", { x: Number.NaN, width: 40 }, { inboxWidth: 333, gap: 0, folded: false }],
])("a hinge %s", (_, hinge, layout) => {
  expect(splitPaneLayout(1000, 800, undefined, [{ y: 0, height: 800, ...hinge }])).toEqual(layout);
});

test("a hinge from side to side divides the screen where both halves are large enough", () => {
  const hinge = { x: 0, y: 380, width: 1000, height: 40 };
  expect(tabletopLayout(1000, 800, [hinge])).toEqual({ top: 380, gap: 40 });
  expect(tabletopLayout(1000, 800, [{ ...hinge, y: 150 }])).toBeNull();
});

// 1000 less the insets and the column of 720 leaves 230, so each side gets 115 on top of its
// inset.
test("a column stays readable between the insets", () => {
  expect(readableGutters(1000, { left: 30, right: 20 })).toEqual({ left: 145, right: 135 });
  expect(readableGutters(600, { left: 0, right: 0 })).toEqual({ left: 0, right: 0 });
});

test("another space closes the chat beside the inbox, but never the inbox itself", () => {
  expect(closesSplitPane("/thread", "a", "b")).toBe(true);
  expect(closesSplitPane("/thread", "a", "a")).toBe(false);
  expect(closesSplitPane("/", null, "b")).toBe(false);
});

// 250 has to come last in the loop, since a width once set is no longer replaced by a stored one.
// "wide" becomes NaN and "-5" isn't above 0, so both leave it undefined.
test("the stored width counts until another one is chosen", async () => {
  const get = jest.spyOn(secureStorage, "get");
  for (const [stored, width] of [
    ["wide", undefined],
    ["-5", undefined],
    ["250", 250],
  ] as const) {
    get.mockResolvedValueOnce(stored);
    await loadInboxWidth();
    expect(pane.get().chosenWidth).toBe(width);
  }
  chooseInboxWidth(300.4);
  get.mockResolvedValueOnce("250");
  await loadInboxWidth();
  expect(pane.get().chosenWidth).toBe(300);
});
