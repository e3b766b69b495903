/*
 * Checks how a default group name is joined, trimmed and cut.
 */
import { defaultGroupName } from "./groupValues";

// The fox takes two UTF-16 units, so a cut at 80 leaves its first half behind 79 letters.
test.each([
  ["joins the members in their order", ["Ada", "Bo"], "Ada, Bo"],
  ["is empty without members", [], ""],
  ["drops blanks around it", ["  Ada "], "Ada"],
  ["ends after 80 units", ["a".repeat(90)], "a".repeat(80)],
  ["never ends in half an emoji", [`${"a".repeat(79)}🦊`], "a".repeat(79)],
  ["never ends in a blank", [`${"a".repeat(79)} b`], "a".repeat(79)],
])("a group's default name %s", (_, names, expected) => {
  expect(defaultGroupName(names)).toBe(expected);
});
