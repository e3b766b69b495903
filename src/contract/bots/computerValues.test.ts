/*
 * Folds short lists of reports and compares both the surviving report of each command and their
 * order.
 */
import { foldComputerCommands } from "./computerValues";

const running = (executionId: string, output = "") =>
  ({ executionId, status: "running", output }) as const;
const done = (executionId: string) => ({ executionId, status: "done", output: "all" }) as const;

// The ids "9", "1" and "__proto__" would go wrong as keys of a plain object, which lists
// integer-like keys first in ascending order.
test.each([
  [
    "a late report does not restart a command",
    [running("a"), done("a"), running("a")],
    [done("a")],
  ],
  [
    "a later report replaces an earlier one",
    [running("a"), running("a", "x")],
    [running("a", "x")],
  ],
  [
    "commands keep the order in which they began",
    [running("9"), running("__proto__"), running("1"), done("9")],
    [done("9"), running("__proto__"), running("1")],
  ],
])("%s", (_, reports, folded) => {
  expect(foldComputerCommands(reports)).toEqual(folded);
});
