import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ProductEvent } from "@/contract/thread/messagesAndEvents";
import type { IdentityLabels } from "./displayMessageBlock";
import { displayIdentityEvent, displayIdentityResult } from "./displayPass";
import { identitySource } from "./identitySource";

const words = ["bot", "group", "space", "chats", "routine", "member", "subagent", "owner"] as const;
const labelled = (language: string) =>
  Object.fromEntries(words.map((word) => [word, `${language} ${word}`])) as Record<
    keyof IdentityLabels,
    string
  >;
const english = labelled("en");
const german = labelled("de");
const show = (procedure: string, result: unknown, labels = english) =>
  displayIdentityResult(procedure.split("/"), result, labels);

const UUID = "3f2504e0-4f89-41d3-9a0c-0305e82c3301";

test.each([
  ["a bot", "bots/get", { name: UUID, title: "🤖" }, { name: "en bot", title: "" }],
  ["a chat without a group", "threads/get", { messages: [] }, { messages: [] }],
  ["a null group name", "threads/get", { groupName: null }, { groupName: null }],
  ["a nameless group", "threads/get", { groupName: "" }, { groupName: "en group" }],
  [
    "search hits",
    "search/query",
    {
      hits: [
        { kind: "file", title: "" },
        { kind: "routine", title: "" },
        { kind: "message", title: UUID, groupId: "g" },
        { kind: "message", title: "" },
      ],
    },
    {
      hits: [
        { kind: "file", title: "" },
        { kind: "routine", title: "en routine" },
        { kind: "message", title: "en group", groupId: "g" },
        { kind: "message", title: "en bot" },
      ],
    },
  ],
  [
    "comments",
    "tickets/comments",
    [
      { authorBotId: null, authorName: null },
      { authorBotId: "b", authorName: "" },
    ],
    [
      { authorBotId: null, authorName: "en member" },
      { authorBotId: "b", authorName: "en bot" },
    ],
  ],
])("%s", (_, procedure, result, shown) => {
  const displayed = show(procedure, result);
  expect(JSON.parse(JSON.stringify(displayed))).toEqual(shown);
  expect(identitySource(displayed)).toEqual(result);
});

test.each([
  ["a result with sound names", "bots/list", [{ name: "Ada", title: "" }]],
  ["a procedure without names", "me", { name: UUID }],
  ["a list where a record belongs", "bots/get", [{ name: "" }]],
  ["a member of the table's prototype", "constructor", { name: "" }],
])("%s comes back as the same object", (_, procedure, result) => {
  expect(show(procedure, result)).toBe(result);
});

test("a displayed result follows the language and still knows the server's names", () => {
  const inbox = { bots: [{ id: "1", name: "" }], groups: [{ name: "Team", members: [] }] };
  const first = show("bootstrap", inbox);
  expect(show("bootstrap", first)).toBe(first);
  const second = show("bootstrap", first, german) as typeof inbox;
  expect(second.bots[0]?.name).toBe("de bot");
  expect(second.groups).toBe(inbox.groups);
  expect(identitySource(second)).toEqual(inbox);
});

test("a name that is changed after it was displayed is nobody's replacement", () => {
  const displayed = show("bots/get", { name: UUID }) as object;
  const renamed = { ...displayed, name: "Ada" };
  expect(identitySource(renamed)).toBe(renamed);
});

test("events show their blocks and the names of helper agents", () => {
  const event = { type: "thread.subagent", payload: { name: "" } } as unknown as ProductEvent;
  expect(displayIdentityEvent(event, english).payload.name).toBe("en subagent");

  const text: MessageBlock = { kind: "text", text: "hi" };
  const sent = { kind: "bot_message_sent", toBotId: "b", toBotName: "", text: "" };
  const created = {
    type: "thread.message.created",
    payload: { name: "", blocks: [text, sent] },
  } as unknown as ProductEvent;
  const { payload } = displayIdentityEvent(created, english);
  expect(payload).toMatchObject({ name: "", blocks: [text, { toBotName: "en bot" }] });
  expect((payload.blocks as unknown[])[0]).toBe(text);
});
