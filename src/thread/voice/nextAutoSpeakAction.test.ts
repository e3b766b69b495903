import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { nextAutoSpeakAction } from "./nextAutoSpeakAction";

const reply = (id: string, text = `Reply ${id}.`) =>
  ({ id, role: "bot", blocks: [{ kind: "text", text }] }) as ThreadMessage;

const chat = {
  botId: "ada",
  autoSpeak: true,
  focused: true,
  snapshotReady: true,
  runStatus: undefined,
  messages: [reply("1"), reply("2"), { ...reply("3"), role: "user" } as ThreadMessage],
};
const said = { ...reply("0"), role: "user", callId: "call", runId: "r" } as ThreadMessage;
const last = { botId: "ada", messageId: "1" };
const wait = { action: "wait" };

test.each([
  ["a new reply is spoken", last, {}, { action: "speak", messageId: "2", text: "Reply 2." }],
  ["a saved copy tells nothing", {}, { snapshotReady: false }, wait],
  ["opening a chat speaks nothing", {}, {}, { action: "seed", messageId: "2" }],
  ["an empty chat is remembered", {}, { messages: [] }, { action: "seed", messageId: null }],
  ["replies pass by silently", last, { autoSpeak: false }, { action: "seed", messageId: "2" }],
  ["away from the chat it waits", last, { focused: false }, wait],
  ["a reply may still grow", last, { runStatus: "running" }, wait],
  [
    "who has hung up hears no more of the answer",
    last,
    { messages: [said, { ...reply("4"), runId: "r" }] },
    { action: "seed", messageId: "4" },
  ],
  ["nothing is said twice", { ...last, messageId: "2" }, {}, wait],
  [
    "what has no words is passed over",
    last,
    { messages: [reply("4", " ")] },
    { action: "seed", messageId: "4" },
  ],
])("%s", (_, mark, change, action) => {
  expect(nextAutoSpeakAction(mark, { ...chat, ...change })).toEqual(action);
});
