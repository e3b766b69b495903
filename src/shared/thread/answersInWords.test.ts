/*
 * Checks which open question a message answers and what its words then mean. Written and spoken
 * words differ: a written yes gives no leave, only the name of a button does, while on a call a
 * plain yes may count. Secrets are never taken from words in either way. The helpers build small
 * questions and messages, and the later tests add runs and members to find the question that is
 * meant.
 */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { couldTellSecret, questionAnsweredBy, saidAnswer, writtenAnswer } from "./answersInWords";

type Ask = Extract<MessageBlock, { kind: "ask" }>;
const ask = (more: object = {}): Ask => ({ kind: "ask", text: "?", ...more });
/**
 * The label differs from the id, so a test can tell that "Allow it" was matched by its label and
 * "allow" returned.
 */
const actions = (...ids: string[]) => ids.map((id) => ({ id, label: `${id} it` }));
const approval = ask({
  text: "Send the newsletter no. 4 to 214 people?",
  approvalEffectId: "e",
  actions: actions("allow", "always", "deny"),
});
const instructionUpdate = { botId: "b", before: "", after: "Be brief", reason: "" };
const proposal = ask({ instructionUpdate, actions: actions("allow", "deny") });
const secret = ask({ input: "secret" });
const choice = ask({ actions: actions("morning", "evening") });

/** One in each language, and what else people write where they mean something else. */
const YES = [
  ...["Yes", "Yes, do it", "ok", "Sure", "go ahead", "Allow", "👍", "1"],
  ...["Sim, por favor", "Sí", "Claro que sí", "Ja, mach das", "Ja, graag", "Да, пожалуйста"],
  ...["はい、お願いします", "是的", "好的谢谢", "可以"],
];

// Even "Allow" and "1" fail here, as neither is the full label "allow it". The run waits for input
// under the message's runId, as in the cases below where a question is found.
test.each(YES)("“%s” gives no leave when it is written, not even as a reply", (yes) => {
  for (const asked of [approval, proposal]) {
    expect(writtenAnswer(asked, yes)).toBeUndefined();
    const messages = [{ id: "q", runId: "r", blocks: [asked] }];
    const chat = { messages, run: { id: "r", status: "waiting_input" } as never };
    expect(questionAnsweredBy({ text: yes }, chat)).toBeUndefined();
  }
});

test.each([
  ["leave, by the name of a button", approval, " Allow it ", "allow"],
  ["lasting leave", approval, "always it", "always"],
  ["a refusal", proposal, "deny it", "deny"],
  ["an option", choice, "Evening it", "evening"],
  ["something that was not offered", choice, "At noon", "At noon"],
  ["a question without options", ask(), "blue", "blue"],
  ["a secret", secret, "4711", undefined],
])("a written reply gives %s", (_, asked, text, answer) => {
  expect(writtenAnswer(asked, text)).toBe(answer);
});

// Anything added to a yes that limits, delays or questions it leaves no answer, as in "ok wait" or
// "Ja?".
test.each([
  ["Yes, do it", "allow"],
  ["Sim, por favor", "allow"],
  ["Ja, mach das", "allow"],
  ["Да, пожалуйста", "allow"],
  ["はいお願いします", "allow"],
  ["好的谢谢", "allow"],
  ["可以吗", undefined],
  ["No thanks", "deny"],
  ["Nein", "deny"],
  ["okay what does it say", undefined],
  ["ok wait", undefined],
  ["yes but only to Ana", undefined],
  ["Claro que no", "deny"],
  ["si quieres", undefined],
  ["Ja?", undefined],
])("on a call, “%s” means %s", (text, answer) => {
  for (const asked of [approval, proposal]) {
    expect(saidAnswer(asked, text, true)).toBe(answer);
    // Without the flag a yes is dropped, but a refusal still counts: "Nein" denies both times.
    expect(saidAnswer(asked, text, false)).toBe(answer === "allow" ? undefined : answer);
  }
  // A question with free choice gets the words as they are, even "Nein".
  expect(saidAnswer(choice, text, false)).toBe(text);
  expect(saidAnswer(secret, text, true)).toBeUndefined();
});

/**
 * The id also serves as runId, so a run with the same id belongs to the message.
 */
const said = (id: string, block: MessageBlock, botId = "scout") => ({
  id,
  botId,
  runId: id,
  blocks: [block],
});
const text = (words: string): MessageBlock => ({ kind: "text", text: words });
const members = [
  { botId: "ann", name: "Ann Lee" },
  { botId: "scout", name: "Scout" },
];

test.each([
  ["the question", "blue", [], "asked"],
  ["the bot has said more", "blue", [said("more", text("It will rain."))], "asked"],
  ["a newer question", "blue", [said("newer", ask())], "newer"],
  ["a newer one was answered", "blue", [said("done", ask({ status: "answered" }))], "asked"],
  ["a question for leave", "blue", [said("leave", approval)], undefined],
  ["a question for a secret", "blue", [said("secret", secret)], undefined],
  ["another bot's question for leave", "@Scout blue", [said("leave", approval, "ann")], "asked"],
  ["the question, and to another bot", "@Ann Lee blue", [], undefined],
  ["the question, and to all", "@everyone blue", [], undefined],
])("after %s, “%s” answers the newest question that may be meant", (_, words, later, answered) => {
  const messages = [said("asked", ask()), ...later];
  // Every message gets a waiting run, even the answered one, so that row depends on the status of
  // its block.
  const activeRuns = messages.map(({ id }) => ({ id, status: "waiting_input" }) as never);
  const chat = { messages, members, run: null, activeRuns };
  expect(questionAnsweredBy({ text: words }, chat)?.id).toBe(answered);
});

// Digits count in full width too, and after a mention. A question back or a short phrase such as
// "at 10" does not, nor does anything once the secret was given.
test.each([
  ["4711", secret, true],
  ["@Scout hunter2", secret, true],
  ["１２３４", secret, true],
  ["Which code?", secret, false],
  ["at 10", secret, false],
  ["4711", ask(), false],
  ["4711", { ...secret, status: "answered" as const }, false],
])("“%s” could be the secret that is asked for", (words, asked, isLikely) => {
  const chat = { messages: [said("q", asked)], members, run: null };
  const activeRuns = [{ id: "q", status: "waiting_input" } as never];
  expect(couldTellSecret(words, { ...chat, activeRuns })).toBe(isLikely);
});
