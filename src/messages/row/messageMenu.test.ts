import { messageMenuPlacement } from "./messageMenu";

const phone = { width: 400, height: 800, insets: { top: 24, bottom: 16, left: 0, right: 0 } };
const around = { anchor: { x: 200, y: 400 }, measuredHeight: 300, maxWidth: 340 };

test.each([
  ["in the middle", {}, { left: 30, top: 300, menuWidth: 340 }],
  ["near a corner", { anchor: { x: 380, y: 700 } }, { left: 48, top: 472, maxHeight: 736 }],
  ["before it is measured", { anchor: { x: 380, y: 700 }, measuredHeight: 0 }, { top: 700 }],
  ["taller than the window", { measuredHeight: 900 }, { top: 36, maxHeight: 736 }],
  ["in a narrow window", { width: 300 }, { left: 12, menuWidth: 276 }],
  ["in no window at all", { width: 10 }, { menuWidth: 0 }],
])("the menu %s", (_, place, expected) => {
  expect(messageMenuPlacement({ ...phone, ...around, ...place })).toMatchObject(expected);
});
