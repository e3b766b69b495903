import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { wordingOf } from "@/shared/thread/answersInWords";
import { answeredQuestion } from "./answeredQuestion";

test.each([
  ["Yes", true],
  ["@Scout yes", true],
  ["yes @Scout", true],
  ["@Ann Lee yes", false],
  ["@Scout book the train", false],
])("in a group, “%s” gives Scout the leave that it asks for: %s", (trimmed, isAnswer) => {
  const actions = ["allow", "deny"].map((id) => ({ id, label: id }));
  const ask = { kind: "ask", text: "Send it?", approvalEffectId: "e", actions };
  const asked = { id: "q", role: "bot", botId: "s", runId: "r", blocks: [ask] };
  const message = asked as unknown as ThreadMessage;
  const members = [
    { botId: "a", name: "Ann Lee" },
    { botId: "s", name: "Scout" },
  ];
  const snap = { members, run: { id: "r", status: "waiting_input" } };
  const chat = { history: { snap }, visibleMessages: [message] } as never;
  const plan = { trimmed, mentionPayload: [], rerouteGroupId: null } as never;
  expect(answeredQuestion(chat, plan, wordingOf(message))).toBe(isAnswer ? message : undefined);
});
