import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { activateUiLocale } from "@/i18n/activeLocale";
import { clipboard } from "@/platform/clipboard";
import type { ThreadRowActions } from "../types";
import { messageActions, messageMenu } from "./messageActions";

beforeAll(() => activateUiLocale("en"));

const TWO_BLOCKS = "```\na\n```\n\n```\nb\n```";

function offered(given: Partial<ThreadMessage> & { text?: string }, chat = {}) {
  const { text = "**Hi**", ...fields } = given;
  const message = { id: "m1", role: "bot", blocks: [{ kind: "text", text }], ...fields };
  const actions = {
    select: jest.fn(),
    react: jest.fn(),
    speak: jest.fn(),
  } as Partial<ThreadRowActions>;
  const circumstances = { readOnly: false, onCall: false, markedUnread: false, ...chat };
  const all = {
    ...circumstances,
    colorScheme: "light" as const,
    actions: actions as ThreadRowActions,
  };
  const list = messageActions(message as ThreadMessage, all);
  const menu = messageMenu(message as ThreadMessage, all, { x: 0, y: 0 });
  const run = (name: string) => list.find((action) => action.name === name)?.run();
  return { names: list.map(({ name }) => name).join(" "), menu, run, actions };
}

test.each([
  ["a bot's message", {}, {}, "reply unread quote react speak select copy"],
  ["my message", { role: "user" }, {}, "reply unread quote react select copy"],
  ["code", { text: "```\na\n```" }, {}, "reply unread quote react speak select copy copyCode"],
  ["two pieces of code", { text: TWO_BLOCKS }, {}, "reply unread quote react speak select copy"],
  ["a chat to read only", {}, { readOnly: true }, "speak select copy"],
  ["a call", {}, { onCall: true, markedUnread: true }, "reply quote react select copy"],
  ["a reply that grows", { id: "progress:r" }, {}, "reply speak select copy"],
  ["blanks", { text: " " }, {}, "reply unread react speak copy"],
] as const)("%s offers what makes sense", (_, message, chat, names) => {
  expect(offered(message as Partial<ThreadMessage>, chat).names).toBe(names);
});

test("the menu shows the reactions first, and no more than can be done", () => {
  const { menu } = offered({});
  expect(menu.reactions.map(({ emoji }) => emoji)).toEqual(["👍", "👎", "❤️", "😂", "🎉", "😮"]);
  expect(menu.groups.map((group) => group.map(({ text }) => text))).toEqual([
    ["Reply", "Mark as unread", "Quote"],
    ["Copy", "Select text", "Speak message"],
  ]);
  const readOnly = offered({ role: "user" }, { readOnly: true }).menu;
  expect(readOnly.reactions).toEqual([]);
  expect(readOnly.groups.map((group) => group.length)).toEqual([0, 2]);
});

test("text is copied as it was written, and selected as it reads", () => {
  const write = jest.spyOn(clipboard, "writeText").mockRejectedValue(new Error("No clipboard"));
  const { run, actions } = offered({});
  run("copy");
  expect(write).toHaveBeenCalledWith("**Hi**");
  run("select");
  expect(actions.select).toHaveBeenCalledWith("Hi");
});

test("code that one block leaves open ends with it", () => {
  const texts = ["```\na", "**Hi**"].map((text) => ({ kind: "text" as const, text }));
  const { run, actions } = offered({ blocks: texts });
  run("select");
  expect(actions.select).toHaveBeenCalledWith("a\nHi");
});
