import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { canReactOnDoubleTap, messageRowLayout } from "./rowRules";

const text: MessageBlock = { kind: "text", text: "Hi" };
const ask: MessageBlock = { kind: "ask", text: "Your code?" };
const secret: MessageBlock = { ...ask, input: "secret" };
const connect: MessageBlock = {
  kind: "app_connect",
  provider: "p",
  name: "Mail",
  description: "",
  logo: null,
  status: "pending",
};
const handoff: MessageBlock = { kind: "handoff", fromBotId: "a", toBotId: "b", text: "" };

test.each<[string, MessageBlock[], boolean, boolean]>([
  ["text", [text], false, true],
  ["nothing", [], false, false],
  ["a question", [text, ask], false, false],
  ["text whose bot waits for the user", [text], true, false],
])("a double tap on %s: %s", (_, blocks, isWaiting, likes) => {
  expect(canReactOnDoubleTap(true, blocks, isWaiting)).toBe(likes);
  expect(canReactOnDoubleTap(false, blocks, isWaiting)).toBe(false);
});

test.each<[string, MessageBlock[], object]>([
  ["text", [text], { width: undefined, maxWidth: "90%", surfaceWidth: undefined }],
  ["a secret", [secret], { width: "100%", maxWidth: "100%", surfaceWidth: 360 }],
  ["a card to connect with", [connect], { width: "90%", maxWidth: "90%", surfaceWidth: 324 }],
  ["an event", [handoff], { width: "100%", maxWidth: "100%", surfaceWidth: undefined }],
])("%s has its width", (_, blocks, layout) => {
  expect(messageRowLayout(blocks, 400)).toEqual(layout);
});
