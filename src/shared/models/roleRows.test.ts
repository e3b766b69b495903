/*
 * Checks the exact patch behind each move or removal, including the moves past either end, which
 * give none.
 */
import type { ModelRoleChoice } from "@/contract/models/roles";
import { roleActionPatch } from "./roleRows";

const choice = (modelId: string): ModelRoleChoice => ({ provider: "openai", modelId });
const [a, b, c] = [choice("a"), choice("b"), choice("c")];
const settings = { primary: a, backups: [b, c] };

// Swapping two fallbacks names only the backups; a change that reaches the first place names the
// primary model too.
test.each([
  [c, "moveUp", { backups: [c, b] }],
  [b, "moveUp", { primary: b, backups: [a, c] }],
  [a, "moveDown", { primary: b, backups: [a, c] }],
  [a, "moveUp", undefined],
  [c, "moveDown", undefined],
  [a, "remove", { primary: b, backups: [c] }],
  [choice("gone"), "remove", undefined],
])("%j: %s", (model, action, change) => {
  expect(roleActionPatch(settings, model, action)).toEqual(change);
});
