import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import {
  groupVoiceChats,
  latestSpokenCallReply,
  type VoiceChat,
  voiceChatDuration,
  voiceChatSummary,
} from "./voiceChats";

const said = (text: string): MessageBlock => ({ kind: "text", text });
const closing = (more = {}): MessageBlock => ({
  kind: "voice_call",
  title: "",
  farewell: "Bye",
  ...more,
});
const message = (id: string, fields: Partial<ThreadMessage> = {}): ThreadMessage => ({
  id,
  threadId: "t1",
  seq: 1,
  role: "bot",
  blocks: [said(id)],
  createdAt: "2024-05-01T10:00:00.000Z",
  ...fields,
});
const inCall = { callId: "A" };

/** Each item as its key with its messages, or as a plain message's id. */
const shape = (messages: ThreadMessage[]) =>
  groupVoiceChats(messages).map((item) =>
    item.kind === "message"
      ? item.message.id
      : [item.key, ...item.messages.map(({ id }) => id), item.marker ? "closed" : "open"].join(" "),
  );

test("a call gathers its turns and what their runs answer, until something else interrupts", () => {
  const messages = [
    message("user", { ...inCall, role: "user" }),
    message("reply", { ...inCall, runId: "r1" }),
    message("more", { runId: "r1" }),
    message("other", { runId: "r2" }),
    message("end", { ...inCall, blocks: [closing()] }),
    message("after", { runId: "r1" }),
  ];
  expect(shape(messages)).toEqual([
    "call:A user reply more open",
    "other",
    "call:A:2 end closed",
    "after",
  ]);
});

test("the run that asked for a call stays outside", () => {
  const blocks = [{ kind: "call_request" } as MessageBlock];
  const messages = [
    message("asks", { ...inCall, runId: "r1", blocks }),
    message("b", { runId: "r1" }),
  ];
  expect(shape(messages)).toEqual(["call:A asks open", "b"]);
});

test("the answer to a call is found beside one that is still being written", () => {
  const messages = [
    message("asked", { ...inCall, role: "user", runId: "r2" }),
    message("older", { runId: "r1" }),
    message("answer", { runId: "r2" }),
    message("newer", { runId: "r3" }),
  ];
  expect(latestSpokenCallReply(messages, "A")?.id).toBe("answer");
  const ended = [...messages, message("end", { ...inCall, blocks: [closing()] })];
  expect(latestSpokenCallReply(ended, "A")).toBeUndefined();
});

const chat = (messages: ThreadMessage[]) => groupVoiceChats(messages)[0] as VoiceChat;
const call = (text: string, more = {}) =>
  chat([
    message("a", { ...inCall, blocks: [said(text)] }),
    message("z", { ...inCall, blocks: [closing(more)] }),
  ]);

test.each([
  ["its title", call("Sure!", { title: " Trip planning " }), "Trip planning"],
  ["the first sentence of the reply", call("Sure! I can help. What dates?"), "Sure!"],
  ["words without their markup", call("**1.** The _plan_\n\nIt is simple"), "1. The plan."],
  ["a whole sentence with a number", call("It costs 3.50 today"), "It costs 3.50 today"],
  [
    "the beginning of a long sentence",
    call("word ".repeat(40)),
    `${"word ".repeat(24).slice(0, 119)}…`,
  ],
])("a call is summed up by %s", (_, voiceChat, summary) => {
  expect(voiceChatSummary(voiceChat)).toBe(summary);
});

test.each([
  ["as the call says", call("Hi", { durationSeconds: 95 }), 95],
  [
    "from the first to the last message",
    chat([
      message("a", inCall),
      message("b", { ...inCall, createdAt: "2024-05-01T10:01:01.900Z" }),
    ]),
    61,
  ],
  ["not at all for a single message", chat([message("a", inCall)]), 0],
])("it lasted %s", (_, voiceChat, seconds) => {
  expect(voiceChatDuration(voiceChat)).toBe(seconds);
});
