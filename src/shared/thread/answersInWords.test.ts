import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { answerInWords, openAskMessageId, questionAnsweredBy } from "./answersInWords";

type Ask = Extract<MessageBlock, { kind: "ask" }>;
const ask = (more: object = {}): Ask => ({ kind: "ask", text: "?", ...more });
const actions = (...ids: string[]) => ids.map((id) => ({ id, label: `${id} it` }));

test.each([
  ["Yes, do it", "allow"],
  ["okay send it please", "allow"],
  ["yes that’s fine", "allow"],
  ["Allow it", "allow"],
  ["Sim, por favor", "allow"],
  ["Ja, mach das", "allow"],
  ["Claro que sí", "allow"],
  ["Si", "allow"],
  ["Да, пожалуйста", "allow"],
  ["はい、お願いします", "allow"],
  ["はいお願いします", "allow"],
  ["お願いします", "allow"],
  ["好的", "allow"],
  ["好的谢谢", "allow"],
  ["可以吗", undefined],
  ["Yes, please do", "allow"],
  ["No thanks", "deny"],
  ["don't send the newsletter", "deny"],
  ["Nein", "deny"],
  ["okay what does it say", undefined],
  ["ok wait", undefined],
  ["ok no", undefined],
  ["do you", undefined],
  ["ok the newsletter", undefined],
  ["ok can you", undefined],
  ["yes but only to Ana", undefined],
  ["Claro que no", undefined],
  ["si quieres", undefined],
  ["Nao", "deny"],
  ["Ja?", undefined],
  ["Not now", undefined],
])("asked for leave, “%s” means %s", (text, answer) => {
  const question = { text: "Send the newsletter no. 4 to 214 people?", approvalEffectId: "e" };
  expect(answerInWords(ask({ ...question, actions: actions("allow", "deny") }), text)).toBe(answer);
});

test.each([
  ["Wait, may I pay 900 €?", "Ok wait"],
  ["But only to Ana: may I pay?", "Yes but only to Ana"],
  ["What does it say? Pay 900 €?", "Ok what does it say"],
  ["Later today I pay 900 €.", "Ok later"],
])("“%s” is not worded so that “%s” gives leave", (text, answer) => {
  const question = ask({ text, approvalEffectId: "e", actions: actions("allow", "deny") });
  expect(answerInWords(question, answer)).toBeUndefined();
});

test("new instructions for a bot need a clear yes, too, and any other question takes all words", () => {
  const instructionUpdate = { botId: "b", before: "", after: "Be brief", reason: "" };
  const proposal = ask({ instructionUpdate, actions: actions("allow", "deny") });
  expect(answerInWords(proposal, "What is the weather")).toBeUndefined();
  expect(answerInWords(proposal, "Yes")).toBe("allow");
  expect(answerInWords(ask({ actions: actions("morning") }), "At noon")).toBe("At noon");
});

test.each([
  ["No", [{ id: "allow", label: "No" }], undefined],
  ["No", [{ id: "allow", label: "No" }, ...actions("deny")], "deny"],
  ["Yes", [{ id: "deny", label: "Yes" }, ...actions("allow")], "allow"],
  ["Thanks", [{ id: "allow", label: "Thanks" }], undefined],
  ["Don't allow", [{ id: "allow", label: "Don't allow" }], undefined],
  ["Allow", [{ id: "always", label: "Allow" }], undefined],
  ["Allow", [{ id: "allow", label: "Allow" }], "allow"],
  ["Always it", [{ id: "always", label: "Always it" }], "always"],
])("“%s” means what it says, whatever the actions are called: %j", (text, offered, answer) => {
  expect(answerInWords(ask({ approvalEffectId: "e", actions: offered }), text)).toBe(answer);
});

const approval = ask({ approvalEffectId: "e", actions: actions("allow", "deny") });
const text = (said: string): MessageBlock => ({ kind: "text", text: said });
const marker: MessageBlock = { kind: "voice_call", title: "" } as never;
const said = (role: "bot" | "user", id: string, block: MessageBlock, runId?: string) => ({
  id,
  role,
  blocks: [block],
  ...(runId && { runId }),
});
const bot = (id: string, block: MessageBlock, runId = id) => said("bot", id, block, runId);
const user = (id: string, block: MessageBlock) => said("user", id, block);
const waiting = (id: string) => ({ id, status: "waiting_input" }) as never;

test.each([
  ["the question itself", "Yes", [], "asked"],
  ["the mark of a call", "Yes", [bot("mark", marker)], "asked"],
  ["another answer", "Ok", [bot("other", text("It will rain."))], undefined],
  ["a word of the user that is not answered yet", "Yes", [user("u", text("Wait"))], undefined],
  ["the same, but for a no", "No", [user("u", text("Wait"))], "asked"],
  ["a newer question", "Yes", [bot("newer", approval)], "newer"],
  [
    "a question that was answered",
    "Yes",
    [bot("n", { ...approval, status: "answered" })],
    undefined,
  ],
])("after %s, “%s” answers only what was said last", (_, words, later, answered) => {
  const messages = [user("first", text("Do it")), bot("asked", approval), ...later];
  const activeRuns = [waiting("asked"), waiting("newer")];
  const chat = { messages, run: null, activeRuns };
  expect(questionAnsweredBy(words, chat, () => true)?.id).toBe(answered);
});

test("what was not read is not allowed, but refused, and other questions take any answer", () => {
  const answered = (block: Ask, words: string) =>
    questionAnsweredBy(words, { messages: [bot("q", block)], run: waiting("q") }, () => false)?.id;
  expect(answered(approval, "Yes")).toBeUndefined();
  expect(answered(approval, "No")).toBe("q");
  expect(answered(ask(), "Yes")).toBe("q");
});

test("of two questions that were asked together, the later one is answered first", () => {
  const messages = [bot("day", ask(), "r"), bot("time", ask(), "r")];
  expect(openAskMessageId({ messages, run: waiting("r") })).toBe("time");
  const answered = bot("time", ask({ status: "answered" }), "r");
  const after = [bot("day", ask(), "r"), answered, user("u", text("At nine"))];
  expect(openAskMessageId({ messages: after, run: waiting("r") })).toBe("day");
});
