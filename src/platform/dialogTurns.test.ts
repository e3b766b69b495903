import { inTurn } from "./dialogTurns";

test("a dialog waits until the one before is closed, whichever way", () => {
  const show = jest.fn<void, Parameters<Parameters<typeof inTurn>[0]>>();
  const { alert, rest } = inTurn(show);
  const titles = () => show.mock.calls.map(([title]) => title);
  alert("one", undefined, [{ text: "Go on", onPress: () => alert("three") }]);
  alert("two", undefined, undefined, { onDismiss: () => {} });
  expect(titles()).toEqual(["one"]);
  show.mock.lastCall?.[2][0]?.onPress?.();
  expect(titles()).toEqual(["one", "two"]);
  show.mock.lastCall?.[3].onDismiss();
  show.mock.calls[1]?.[3].onDismiss();
  expect(titles()).toEqual(["one", "two", "three"]);
  show.mock.lastCall?.[2][0]?.onPress?.();
  alert("four");
  expect(titles()).toHaveLength(4);
  show.mock.lastCall?.[2][0]?.onPress?.();

  rest(true);
  alert("five");
  expect(titles()).toHaveLength(4);
  rest(false);
  expect(titles().at(-1)).toBe("five");
});
