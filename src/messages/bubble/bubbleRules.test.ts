import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { activateUiLocale } from "@/i18n/activeLocale";
import { askOutcome, blockRuns, bubbleLayout, fileBadge } from "./bubbleRules";

beforeAll(() => activateUiLocale("en"));

const text: MessageBlock = { kind: "text", text: "Hi" };
const ask = { kind: "ask", text: "Go on?" } as const;
const actions = [
  { id: "allow", label: "Yes" },
  { id: "deny", label: "No" },
];
const update = { botId: "b", before: "", after: "Be brief", reason: "" };
const undoable = { ...ask, instructionUpdate: { ...update, undoVersionId: "v" } };
const file: MessageBlock = {
  kind: "file",
  artifactId: "f",
  mimeType: "text/plain",
  name: "a",
  size: 1,
};
const tool: MessageBlock = {
  kind: "mcp_approval",
  name: "Tools",
  serverId: "s",
  transport: "sse",
  endpoint: null,
  needsOAuth: false,
};
const handoff: MessageBlock = { kind: "handoff", fromBotId: "a", toBotId: "b", text: "" };
const helper: MessageBlock = {
  kind: "subagent",
  agentId: "h",
  name: "",
  task: "",
  status: "running",
};

test.each<[string, MessageBlock[], string]>([
  ["a change that can be taken back, before all else", [text, ask, undoable], "undo"],
  ["a question, before its text", [text, ask], "question"],
  ["an event, before its text", [text, handoff], "handoff"],
  ["nothing but connections", [tool], "connections"],
  ["a decision", [file, { ...ask, actions }], "approval"],
  ["a file", [text, file], "attachments"],
  ["a text beside a connection", [text, tool], "text"],
])("%s decides", (_, blocks, kind) => {
  expect(bubbleLayout(blocks).kind).toBe(kind);
});

test("a helper parts the texts around it, and keeps its place while it changes", () => {
  const runs = blockRuns([text, file, helper, text]);
  expect(runs.map(({ blocks }) => blocks.length)).toEqual([2, 1, 1]);
  expect(runs[1]).toMatchObject({ key: "h", special: helper });
});

test.each([
  ["always allowed", { approvalEffectId: "e", answer: "always" }, "Always allowed"],
  ["created", { approvalEffectId: "e", answer: "allow", created: true }, "Created"],
  ["an ordinary question", { answer: "allow" }, "Answered: Yes"],
  ["an answer in own words", { answer: "Later" }, "Answered: Later"],
  ["no answer", {}, "Answered"],
  ["changed instructions", { answer: "x", instructionUpdate: update }, "Allowed once"],
  ["instructions left as they were", { answer: "deny", instructionUpdate: update }, "Dismissed"],
])("the outcome of %s", (_, { created, ...answered }: Record<string, unknown>, outcome) => {
  const offered = actions.map((each) => (created ? { ...each, outcome: "created" } : each));
  const all = [...offered, { id: "always", label: "Always" }];
  expect(askOutcome({ ...ask, actions: all, ...answered } as never)).toBe(outcome);
});

test.each([
  ["report.final.markdown", "MARKD"],
  ["README", ""],
])("%s has the badge %j", (name, badge) => {
  expect(fileBadge(name)).toBe(badge);
});
