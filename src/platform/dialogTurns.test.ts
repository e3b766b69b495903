/*
 * Checks the order in which `inTurn` shows dialogs, with a mock in place of the screen. Nothing
 * closes by itself: a test answers a dialog by calling the handlers that the mock was given.
 */
import { inTurn } from "./dialogTurns";

test("a dialog waits until the one before is closed, whichever way", () => {
  const show = jest.fn<void, Parameters<Parameters<typeof inTurn>[0]>>();
  const { alert } = inTurn(show);
  const titles = () => show.mock.calls.map(([title]) => title);
  alert("one", undefined, [{ text: "Go on", onPress: () => alert("three") }]);
  alert("two", undefined, undefined, { onDismiss: () => {} });
  expect(titles()).toEqual(["one"]);
  // "three" is asked for while "one" is being answered, so it lines up behind "two".
  show.mock.lastCall?.[2][0]?.onPress?.();
  expect(titles()).toEqual(["one", "two"]);
  show.mock.lastCall?.[3].onDismiss();
  // "two" is closed already. A second close must not run its answer again or move the queue past
  // "three", which is open now.
  show.mock.calls[1]?.[3].onDismiss();
  expect(titles()).toEqual(["one", "two", "three"]);
  show.mock.lastCall?.[2][0]?.onPress?.();
  alert("four");
  expect(titles()).toHaveLength(4);
});

test.each([
  ["presses the button that cancels", "cancel", undefined, "Cancel"],
  ["does what was asked for instead", "cancel", "left", "left"],
  ["does nothing where no button cancels", "default", undefined, undefined],
] as const)("leaving a dialog %s", (_, style, dismissal, answer) => {
  const show = jest.fn<void, Parameters<Parameters<typeof inTurn>[0]>>();
  const given = jest.fn();
  const buttons = [
    { text: "Cancel", style, onPress: () => given("Cancel") },
    { text: "Delete", onPress: () => given("Delete") },
  ];
  inTurn(show).alert(
    "Delete chat?",
    undefined,
    buttons,
    dismissal && { onDismiss: () => given(dismissal) },
  );
  const { cancelable, onDismiss } = show.mock.lastCall?.[3] ?? {};
  // In the last row neither a cancel button nor `onDismiss` exists, so the dialog must not be
  // cancelable.
  expect(cancelable).toBe(answer !== undefined);
  if (cancelable) onDismiss?.();
  expect(given.mock.calls).toEqual(answer ? [[answer]] : []);
});

test("a rest begins once the open dialog is answered, and keeps all others waiting", async () => {
  const show = jest.fn<void, Parameters<Parameters<typeof inTurn>[0]>>();
  const { alert, rest, resume } = inTurn(show);
  const begun = jest.fn();
  alert("one", undefined, [{ text: "Go on", onPress: () => alert("two") }]);
  const resting = rest().then(begun);
  await Promise.resolve();
  expect(begun).not.toHaveBeenCalled();
  show.mock.lastCall?.[2][0]?.onPress?.();
  await resting;
  alert("three");
  await rest();
  expect(show).toHaveBeenCalledTimes(1);
  resume();
  // Only the first in line is shown; "three" still waits for the answer to "two".
  expect(show.mock.lastCall?.[0]).toBe("two");
});
