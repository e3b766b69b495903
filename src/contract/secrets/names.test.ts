import { BotSecretName } from "./nameSchemas";
import { commandVariableNameIssue, commandVariableProblem } from "./names";

test.each([
  ["a", true],
  ["x_1-y", true],
  ["k".repeat(64), true],
  ["k".repeat(65), false],
  ["", false],
  ["1abc", false],
  ["Api-Key", false],
  ["key\n", false],
])("the name %j: %s", (name, isValid) => {
  expect(BotSecretName.safeParse(name).success).toBe(isValid);
});

test.each([
  ["my-path", undefined],
  ["ps1", undefined],
  ["git-dir", undefined],
  ["path", "$PATH is reserved and cannot be used as a command variable; choose another name"],
  [
    "ld-preload",
    "$LD_PRELOAD is reserved and cannot be used as a command variable; choose another name",
  ],
  ["1st", "$1ST is not a valid environment variable name"],
])("commands may see the secret %s, or not: %s", (name, issue) => {
  expect(commandVariableNameIssue(name)).toBe(issue);
});

test("the name of a secret is no variable", () => {
  expect(commandVariableProblem("github-token")).toBe("invalid");
});
