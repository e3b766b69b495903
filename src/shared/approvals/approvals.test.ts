/*
 * Pins how standing rules, the action gate and the risk tables decide about tool calls. The rule
 * helper builds the rules that go through the resolvers for single calls, batches and previews.
 * The gate is tested apart from them: its rows change one shared base call and hand it a ready
 * decision, so a failure there points to the gate and not to rule matching. The last tests cover
 * batches that carry several actions in their arguments.
 */
import type { ActionApprovalRule } from "@/contract/integrations/approvals";
import { batchActions, planActionGate, repeatsDeniedAction } from "./actionGate";
import {
  previewActionApprovalRule,
  resolveActionApprovalDetail,
  resolveActionApprovalForTools,
  watchToolRefusal,
} from "./approvalRules";
import { connectorToolRequiresApproval, toolRequiresApproval } from "./toolRisk";

type Effect = ActionApprovalRule["effect"];
type Kind = ActionApprovalRule["matchKind"];
/**
 * The id is made of effect and value only, so two rules that differ just in kind share an id. This
 * matters when a preview removes a rule by its id.
 */
const rule = (effect: Effect, matchKind: Kind, matchValue: string): ActionApprovalRule => ({
  id: `${effect} ${matchValue}`,
  effect,
  matchKind,
  matchValue,
  createdAt: "2026-01-01T00:00:00Z",
});

const TOOL = "gmail_send_email";
// No row passes a connector kind, so "gmail" is taken from the tool's name. That is how the
// connector rules and the email category come to fit.
test.each<[string, ActionApprovalRule[], string]>([
  ["without rules", [], "default"],
  [
    "a tool's rule beats its app's",
    [rule("always_allow", "tool", TOOL), rule("require_approval", "connector", "gmail")],
    "always_allow",
  ],
  [
    "a block beats everything",
    [rule("deny", "connector", "gmail"), rule("always_allow", "tool", TOOL)],
    "deny",
  ],
  [
    "of two equals the careful one wins",
    [rule("always_allow", "tool", TOOL), rule("require_approval", "tool", TOOL)],
    "require_approval",
  ],
  ["a category counts for what it sends", [rule("deny", "category", "email")], "deny"],
  ["a site's rule needs a site", [rule("deny", "site", "example.com")], "default"],
])("%s: %s", (_, rules, source) => {
  expect(resolveActionApprovalDetail({ toolName: TOOL, rules }).source).toBe(source);
});

// The workbench's name says nothing about slack, yet the connector's denial applies. The site's
// denial doesn't, because the call has no site.
test("a blocked app can't be reached through the remote workbench", () => {
  const toolName = "COMPOSIO_REMOTE_BASH_TOOL";
  const decide = (kind: Kind) =>
    resolveActionApprovalDetail({ toolName, rules: [rule("deny", kind, "slack")] }).decision;
  expect([decide("connector"), decide("site")]).toEqual(["deny", "allow"]);
});

test("in a batch a refusal wins, and a wrapper can only refuse", () => {
  const rules = [rule("require_approval", "tool", "a_send"), rule("deny", "tool", "b_send")];
  const tools = (...names: string[]) => names.map((name) => ({ name }));
  const decide = (names: string[], wrapper?: string) =>
    resolveActionApprovalForTools({
      tools: tools(...names),
      ...(wrapper && { wrapper: { name: wrapper } }),
      rules,
    }).decision;
  expect(decide(["a_send", "b_send"])).toBe("deny");
  // The rule for "a_send" asks, but as a wrapper it adds nothing, so the batch keeps the default
  // of "c_send".
  expect(decide(["c_send"], "a_send")).toBe("allow");
  expect(decide(["c_send"], "b_send")).toBe("deny");
  // A batch without tools has nothing that refuses or asks, so it falls to the default, which
  // allows.
  expect(decide([])).toBe("allow");
});

test("a changed rule is tried before it is made", () => {
  // The sample names no kind, so the preview has to find "google_drive" through the rule itself;
  // the first word alone would be "google" and fit nothing.
  const asks = rule("require_approval", "connector", "google_drive");
  const sample = { tools: [{ name: "google_drive_delete_file" }] };
  expect(previewActionApprovalRule([asks], asks, "deny", sample)).toEqual({
    before: "require_approval",
    after: "deny",
  });
  expect(previewActionApprovalRule([asks], asks, "remove", sample).after).toBe("default");
});

// "lookup" holds no known verb and therefore counts as a change. A read-only mark of false
// overrides a harmless name, but a mark of true can't override a writing verb such as "delete" or
// "send".
test.each([
  ["lookup", undefined, true],
  ["search_files", undefined, false],
  ["search_files", false, true],
  ["get_and_delete_item", true, true],
  ["todoist_clear_list", undefined, true],
  ["GMAIL_SEND", true, true],
])("%s, read-only %s, may change something: %s", (name, readOnly, changes) => {
  expect(connectorToolRequiresApproval(name, readOnly)).toBe(changes);
});

// "web_search" stands in none of the tables that this function reads, and needs no approval
// because it isn't a connector's tool.
test("built-in tools follow their tables", () => {
  expect(
    ["shell", "generate_image", "create_space", "web_search"].map((name) =>
      toolRequiresApproval(name, false),
    ),
  ).toEqual([false, true, true, false]);
  // The verb "list" in the name doesn't help: without the read-only mark the tool is refused
  // before a rule is read.
  expect(watchToolRefusal({ toolName: "x_list", rules: [] })).toContain("can change data");
  expect(watchToolRefusal({ toolName: "x_list", readOnly: true, rules: [] })).toBeNull();
});

/**
 * With nothing changed this call is allowed. A checker is configured, so rows that need a review
 * give "judge" unless they switch it off or change the mode.
 */
const call = {
  resolved: { decision: "allow", source: "default" },
  mode: "auto",
  mandatory: false,
  steerable: false,
  checkerConfigured: true,
  newDestination: false,
  consequential: false,
  reviewOnly: false,
} as const;
// The two mandatory rows in mode "never" differ only in steerable, which alone turns "allow" into
// "deny".
test.each([
  ["an ordinary call", {}, "allow"],
  ["one with consequences", { consequential: true }, "judge"],
  ["the same without a checker", { consequential: true, checkerConfigured: false }, "ask"],
  [
    "a new site, even by an allow rule",
    { newDestination: true, resolved: { decision: "allow", source: "always_allow" } },
    "judge",
  ],
  ["one that is only reviewed", { reviewOnly: true, mode: "ask" }, "allow"],
  ["a mandatory one", { mandatory: true }, "ask"],
  ["a mandatory one that nobody is asked about", { mandatory: true, mode: "never" }, "allow"],
  [
    "a steerable one that nobody is asked about",
    { mandatory: true, steerable: true, mode: "never" },
    "deny",
  ],
  ["a blocked one", { mode: "never", resolved: { decision: "deny", source: "deny" } }, "deny"],
] as const)("%s: %o gives %s", (_, changes, gate) => {
  expect(planActionGate({ ...call, ...changes })).toBe(gate);
});

test("a batch is complete when each item names its action", () => {
  const members = { items: "tools", action: "slug" };
  // The spaces around " a " are trimmed before duplicates merge, which leaves one action. The
  // empty third item names none, so the batch isn't complete.
  expect(batchActions(members, { tools: [{ slug: " a " }, { slug: "a" }, {}] })).toEqual({
    actions: ["a"],
    complete: false,
  });
  // An empty batch isn't complete either, though no item in it lacks a name.
  expect(batchActions(members, { tools: [] }).complete).toBe(false);
});

test("the same action under another spelling is still refused", () => {
  const args = (slug: string) => ({ tools: [{ tool_slug: slug }] });
  const toolName = "COMPOSIO_MULTI_EXECUTE_TOOL";
  const denied = [args("GMAIL_SEND_EMAIL")];
  // Slugs are trimmed and put in upper case on both sides, so other spacing or letter case doesn't
  // make a refused action look new.
  expect(repeatsDeniedAction({ toolName, args: args(" gmail_send_email "), denied })).toBe(true);
  expect(repeatsDeniedAction({ toolName, args: args("gmail_list"), denied })).toBe(false);
});
