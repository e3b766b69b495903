import type { ActionApprovalRule } from "@/contract/integrations/approvals";
import { activateUiLocale } from "@/i18n/activeLocale";
import { offeredModes } from "./approvalModes";
import { candidatesFor, ruleTitle, withStoredRule } from "./ruleTexts";

beforeEach(() => void activateUiLocale("en"));

const rule = (
  id: string,
  matchKind: ActionApprovalRule["matchKind"],
  matchValue: string,
): ActionApprovalRule => ({ id, effect: "always_allow", matchKind, matchValue, createdAt: "" });

test.each([
  ["no checker", { mode: "ask", checkerAvailable: false }, ["never", "ask"]],
  ["a lost checker", { mode: "auto", checkerAvailable: false }, ["never", "auto", "ask"]],
  ["a checker", { mode: "never", checkerAvailable: true }, ["never", "auto", "ask"]],
] as const)("the modes with %s", (_, settings, modes) => {
  expect(offeredModes(settings)).toEqual(modes);
});

test.each([
  ["a tool with a label", rule("a", "tool", "read_file"), "Read a file"],
  ["another tool", rule("a", "tool", "gmail_send_email"), "Gmail send email"],
  ["a site, which may look like a tool", rule("a", "site", "read_file"), "read_file"],
])("the title of %s", (_, shown, title) => {
  expect(ruleTitle(shown)).toBe(title);
});

test("a tool with a label is named in the language of the app", () => {
  activateUiLocale("de");
  expect(ruleTitle(rule("a", "tool", "read_file"))).toBe("Eine Datei lesen");
});

test("a stored rule takes the place of the changed one and of its doubles", () => {
  const rules = [
    rule("a", "tool", "shell"),
    rule("b", "site", "shell"),
    rule("c", "tool", "shell"),
  ];
  const stored = { ...rule("d", "tool", "shell"), effect: "deny" as const };
  expect(withStoredRule(rules, rules[2] as ActionApprovalRule, stored)).toEqual([rules[1], stored]);
});

test("a whole category can only be removed", () => {
  expect(candidatesFor(rule("a", "category", "purchase"))).toEqual(["remove"]);
});
