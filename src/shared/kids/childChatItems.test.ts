import type { ProcedureReply } from "@/contract/procedures/types";
import { childChatItems, pollChatReply } from "./childChatItems";
import { CHILD_REFUSAL_TEXT, CHILD_UNJUDGED_TEXT } from "./childTexts";

type Snapshot = ProcedureReply<"kids/chat/get">;
type Message = Snapshot["messages"][number];

const text = (text: string) => ({ kind: "text", text });
const message = (seq: number, role: Message["role"], ...blocks: Message["blocks"]): Message => ({
  id: `m${seq}`,
  threadId: "t",
  seq,
  role,
  blocks,
  createdAt: "",
});
const hint = {
  kind: "tutor",
  stage: "hint",
  hintIndex: 1,
  hintTotal: 3,
  subject: null,
  checkResult: null,
};

test.each([
  ["several texts", message(1, "bot", text("a"), text("b")), { from: "tuvi", text: "a\n\nb" }],
  ["a step of the lesson", message(1, "bot", text("a"), hint), { tutor: hint }],
  [
    "a broken step before a whole one",
    message(1, "bot", { kind: "tutor" }, hint),
    { tutor: undefined },
  ],
  ["a call for help", message(1, "bot", text("a"), { kind: "crisis" }), { crisis: true }],
  ["no verdict", message(1, "bot", text(CHILD_UNJUDGED_TEXT)), { crisis: true, refusal: false }],
  ["a refusal", message(1, "bot", text(CHILD_REFUSAL_TEXT)), { crisis: false, refusal: true }],
  [
    "more than a refusal",
    message(1, "bot", text(CHILD_REFUSAL_TEXT), text("a")),
    { refusal: false },
  ],
  [
    "a refusal said by the child",
    message(1, "user", text(CHILD_REFUSAL_TEXT)),
    { from: "child", refusal: false },
  ],
])("a message with %s", (_, shown, item) => {
  expect(childChatItems([message(0, "system"), shown])).toMatchObject([item]);
});

const run = (status: "running" | "completed") =>
  ({ status }) as unknown as NonNullable<Snapshot["run"]>;

/** Answers each read with the next state of the chat, and the last one from then on. */
function chatOf(...states: Partial<Snapshot>[]) {
  let reads = 0;
  const get = async (): Promise<Snapshot> => ({
    threadId: "t",
    cursor: 0,
    messages: [],
    olderCursor: null,
    run: null,
    ...states[Math.min(reads++, states.length - 1)],
  });
  return { get };
}

const replied = { messages: [message(11, "bot", text("a"))] };

test("the wait ends when the tutor has replied and rests", async () => {
  const pendings: boolean[] = [];
  const chat = chatOf(
    { run: run("running") },
    { ...replied, run: run("running") },
    { ...replied, activeRuns: [run("running")] },
    { ...replied, run: run("completed") },
  );
  const items = await pollChatReply(chat, {
    sinceSeq: 10,
    onUpdate: (_, pending) => pendings.push(pending),
    sleep: async () => {},
  });
  expect(pendings).toEqual([true, true, true, false]);
  expect(items).toMatchObject([{ seq: 11 }]);
});

test("nobody waits for ever, nor when the child has left", async () => {
  jest.useFakeTimers();
  const onUpdate = jest.fn();
  const waiting = pollChatReply(chatOf({}), { sinceSeq: 10, onUpdate });
  await jest.advanceTimersByTimeAsync(120_000);
  expect(await waiting).toEqual([]);
  expect(onUpdate).toHaveBeenCalledTimes(81);

  const signal = AbortSignal.abort();
  expect(await pollChatReply(chatOf(replied), { sinceSeq: 10, onUpdate, signal })).toEqual([]);
  expect(onUpdate).toHaveBeenCalledTimes(81);
  jest.useRealTimers();
});
