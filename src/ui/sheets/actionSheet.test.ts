import { type DialogButton, dialogs } from "@/platform/dialogs";
import { presentMessageActionSheet } from "./actionSheet";
import {
  dismissMessageActionSheet,
  getMessageActionSheet,
  mountMessageActionSheetHost,
  selectMessageActionSheet,
  showMessageActionSheet,
} from "./messageActionSheet";

const actions = (count: number) =>
  Array.from({ length: count }, (_, at) => ({ text: `${at + 1}` }));
const sheet = (onPress = () => {}) => ({
  actions: [{ text: "Copy", onPress }],
  colorScheme: "dark" as const,
});
const noWait = async () => {};

test.each([
  [2, ["1 2 Cancel"]],
  [3, ["1 2 3"]],
  [4, ["1 2 More", "3 4 Cancel"]],
  [7, ["1 2 More", "3 4 More", "5 6 7"]],
])("%d choices without a sheet are paged through alerts", (count, pages) => {
  const shown: string[] = [];
  jest.spyOn(dialogs, "alert").mockImplementation((_, __, buttons: DialogButton[] = []) => {
    shown.push(buttons.map(({ text }) => text).join(" "));
    buttons.find(({ text }) => text === "More")?.onPress?.();
  });
  presentMessageActionSheet({
    ...sheet(),
    actions: actions(count),
    cancel: "Cancel",
    more: "More",
  });
  expect(shown).toEqual(pages);
});

test("a choice runs once, after its sheet has closed", async () => {
  const unmount = mountMessageActionSheetHost();
  const onPress = jest.fn(() => expect(getMessageActionSheet()).toBeNull());
  const shown = sheet(onPress);
  showMessageActionSheet(shown);
  await Promise.all([
    selectMessageActionSheet(shown, 0, noWait),
    selectMessageActionSheet(shown, 0, noWait),
  ]);
  expect(onPress).toHaveBeenCalledTimes(1);
  unmount();
  expect(showMessageActionSheet(shown)).toBe(false);
});

test("a sheet that another one replaced runs nothing and leaves the new one", async () => {
  const unmount = mountMessageActionSheetHost();
  const onPress = jest.fn();
  const [old, next] = [sheet(onPress), sheet()];
  showMessageActionSheet(old);
  await selectMessageActionSheet(old, 0, async () => void showMessageActionSheet(next));
  dismissMessageActionSheet(old);
  expect(onPress).not.toHaveBeenCalled();
  expect(getMessageActionSheet()).toBe(next);
  unmount();
});
