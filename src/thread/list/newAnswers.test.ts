import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { answersSince, newestStored } from "./newAnswers";

const said = (id: string, text: string, more: Partial<ThreadMessage> = {}) =>
  ({ id, role: "bot", blocks: [{ kind: "text", text }], ...more }) as ThreadMessage;

const messages = [
  said("1", "Old"),
  said("2", "A question", { role: "user" }),
  said("3", "**Done.**", { botId: "ada" }),
  said("4", "", { botId: "ada" }),
  said("progress:r", "Half a wo"),
];
const members = [{ botId: "ada", name: "Ada" }] as never;

test.each([
  ["a finished answer, without its marks", "1", [], ["Done."]],
  ["who answers in a group", "1", members, ["Ada: Done."]],
  ["nothing that was there before", "3", [], []],
  ["nothing while it isn't known what was heard", "0", [], []],
  ["all in a chat that was empty", "", [], ["Old", "Done."]],
])("a screen reader says %s", (_, heardId, group, answers) => {
  expect(answersSince({ messages, members: group }, heardId)).toEqual(answers);
});

test("a choice that waits is said with its options", () => {
  const options = [{ letter: "A", label: "The sea" }];
  const blocks = [{ kind: "choice", question: "Where to?", options }];
  const choice = { ...said("5", ""), blocks } as ThreadMessage;
  expect(answersSince({ messages: [choice], members: [] }, "")).toEqual(["Where to? The sea"]);
});

test("an answer that still grows is not the newest", () => {
  expect(newestStored(messages)).toBe("4");
});
