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

test.each<[string, MessageBlock[], string | undefined, object]>([
  ["a message", [text], undefined, { maxWidth: "90%", surfaceWidth: undefined }],
  ["a secret", [secret], undefined, { width: "100%", maxWidth: "100%", surfaceWidth: 360 }],
  ["a card", [text, connect], undefined, { width: "90%", maxWidth: "90%", surfaceWidth: 324 }],
  ["an event", [handoff], undefined, { width: "100%", surfaceWidth: undefined }],
  ["a card beside a dot", [connect], "a", { width: undefined, surfaceWidth: 324 }],
  ["a secret beside a dot", [secret], "a", { width: "100%", surfaceWidth: 324 }],
])("%s has its width", (_, blocks, activityBotId, layout) => {
  const row = { activityBotId, inGroup: false, columnWidth: 400 };
  expect(messageRowLayout(blocks, row)).toMatchObject(layout);
});
