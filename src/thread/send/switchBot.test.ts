import { findSwitchTarget, ringOnArrival, takeRingOnArrival } from "./switchBot";

const roster = (...names: string[]) => names.map((name) => ({ id: name, name }));

test.each([
  ["Please switch me to the Writer!", ["Writer", "Coach"], "Writer"],
  ["ok, could you put me through to coach.", ["Writer", "Coach"], "Coach"],
  ["connect me with ada please", ["Ada Lovelace", "Coach"], "Ada Lovelace"],
  ["connect me with ada please", ["Ada Lovelace", "Ada Byron"], undefined],
  ["switch to Coach", ["Coach", "coach!"], undefined],
  ["swap back to The Doctor", ["The Doctor", "Doctor"], "The Doctor"],
  ["switch to ...", ["Coach"], undefined],
  ["How do I switch to Coach?", ["Coach"], undefined],
])("%s, among %j, means %s", (text, names, expected) => {
  expect(findSwitchTarget(text, roster(...names))?.name).toBe(expected);
});

test("a chat rings once, soon, and only for whom it was asked", () => {
  ringOnArrival("ada", 3, 1_000);
  expect(takeRingOnArrival("ada", 3, 11_000)).toBe(true);
  expect(takeRingOnArrival("ada", 3, 11_000)).toBe(false);
  ringOnArrival("ada", 3, 1_000);
  expect(takeRingOnArrival("ada", 3, 11_001)).toBe(false);
  ringOnArrival("ada", 3, 1_000);
  expect(takeRingOnArrival("ada", 4, 1_000)).toBe(false);
});
