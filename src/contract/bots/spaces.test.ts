/*
 * Checks the limits on automated senders, conversation policies, groups and section names. Sizes
 * are tried at the limit and one past it: 720 and 721 hours, 50 and 51 senders, ten and eleven
 * bots. Accepted input must come back unchanged, and refused input must give exactly one issue.
 */
import type { ZodType } from "zod";
import { BotSectionName, CreateGroupInput, UpdateGroupInput } from "./groups";
import { AutomatedSenderPoliciesSchema, UpdateExternalConversationPolicyInput } from "./spaces";

const sender = { name: "Deploys", mode: "ignore" };
/**
 * Without an argument `rollupHours` is undefined, which the optional member accepts, so only the
 * refinement can refuse it.
 */
const rollup = (rollupHours?: number) => ({ s: { name: "Deploys", mode: "rollup", rollupHours } });
const senders = (count: number) =>
  Object.fromEntries(Array.from({ length: count }, (_, at) => [`s${at}`, sender]));
/**
 * The ids differ from each other, so a refusal comes from the count and not from the rule against
 * repeats.
 */
const botIds = (count: number) => Array.from({ length: count }, (_, at) => `b${at}`);
/**
 * Without an argument the rules are undefined, which is refused because the member is nullable but
 * not optional; null passes.
 */
const policy = (teamChatRules?: string | null) => ({
  externalConversationId: "c",
  teamChatAmbientEnabled: null,
  teamChatRules,
  automatedSenderPolicies: {},
});

// 720 hours are 30 days. The repeated ids must survive parsing, so `expectedBotIds` is not held to
// the distinctness that `botIds` has.
test.each<[string, ZodType, unknown]>([
  ["a monthly summary", AutomatedSenderPoliciesSchema, rollup(720)],
  ["50 senders", AutomatedSenderPoliciesSchema, senders(50)],
  ["a policy without rules of its own", UpdateExternalConversationPolicyInput, policy(null)],
  ["a group of ten", CreateGroupInput, { name: "All", botIds: botIds(10) }],
  [
    "what was read before, repeats and all",
    UpdateGroupInput,
    { groupId: "g", expectedBotIds: ["a", "a"] },
  ],
])("accepts %s", (_, schema, input) => {
  expect(schema.parse(input)).toEqual(input);
});

// The blank sender id is trimmed to nothing and fails the minimum length, yet the issue's path
// keeps the key as it was given.
test.each<[string, ZodType, unknown, object]>([
  [
    "a summary without a frequency",
    AutomatedSenderPoliciesSchema,
    rollup(),
    { path: ["s", "rollupHours"], message: "Rollup policies require a frequency" },
  ],
  [
    "a summary after more than a month",
    AutomatedSenderPoliciesSchema,
    rollup(721),
    { path: ["s", "rollupHours"] },
  ],
  [
    "51 senders",
    AutomatedSenderPoliciesSchema,
    senders(51),
    { path: [], message: "At most 50 automated sender policies are allowed" },
  ],
  ["a sender without an id", AutomatedSenderPoliciesSchema, { " ": sender }, { path: [" "] }],
  ["half a policy", UpdateExternalConversationPolicyInput, policy(), { path: ["teamChatRules"] }],
  ["a group of one", CreateGroupInput, { name: "All", botIds: botIds(1) }, { path: ["botIds"] }],
  [
    "a group of eleven",
    CreateGroupInput,
    { name: "All", botIds: botIds(11) },
    { path: ["botIds"] },
  ],
  [
    "a bot that is in a group twice",
    CreateGroupInput,
    { name: "All", botIds: ["a", "a"] },
    { path: ["botIds"], message: "botIds must be distinct" },
  ],
  ["a section without a name", BotSectionName, "  ", { path: [] }],
])("refuses %s", (_, schema, input, issue) => {
  expect(schema.safeParse(input).error?.issues).toEqual([expect.objectContaining(issue)]);
});

// The record's key schema trims, and the result is stored under the trimmed key.
test("a sender's id loses its blanks", () => {
  expect(AutomatedSenderPoliciesSchema.parse({ " s ": sender })).toEqual({ s: sender });
});
