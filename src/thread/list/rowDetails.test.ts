import type { GroupMember } from "@/contract/bots/groups";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { activateUiLocale } from "@/i18n/activeLocale";
import type { RosterBot } from "@/messages/types";
import { isOwnThreadMessage, latestArrivalMessage } from "./latestArrival";
import { replyAuthor, rowActivity } from "./rowDetails";

const members = [{ botId: "ada", name: "Ada", color: "#111111" }] as GroupMember[];
const bots = [{ id: "bob", name: "Bob", color: "#222222" }] as RosterBot[];
beforeAll(() => activateUiLocale("en"));

const speakers = { members, bots, displayName: "Scout" };

test.each<[string, Parameters<typeof replyAuthor>, string]>([
  ["the user", [{}, { role: "user" }, speakers], "You"],
  [
    "the preview's role counts first",
    [{ replyPreview: { role: "user", text: "" } }, { role: "bot" }, speakers],
    "You",
  ],
  ["a member", [{}, { role: "bot", botId: "ada" }, speakers], "Ada"],
  [
    "a bot of the space",
    [{ replyPreview: { role: "bot", botId: "bob", text: "" } }, undefined, speakers],
    "Bob",
  ],
  ["whoever the chat is with", [{}, undefined, speakers], "Scout"],
  ["some bot", [{}, undefined, { ...speakers, displayName: "" }], "Bot"],
])("a reply names %s", (_, given, author) => {
  expect(replyAuthor(...given)).toBe(author);
});

const live = { id: "progress:r1", role: "bot" } as const;
const alone = { inGroup: false, botId: "bob", members: undefined, currentBot: bots[0] };

test.each<[string, Parameters<typeof rowActivity>, object]>([
  ["the bot that is writing", [live, alone], { activityBotId: "bob", activityColor: "#222222" }],
  ["a guest by its id alone", [{ ...live, botId: "eve" }, alone], { activityBotId: "eve" }],
  ["nobody in a group", [live, { ...alone, inGroup: true }], {}],
  ["nobody once it is stored", [{ ...live, id: "m1" }, alone], {}],
])("a dot marks %s", (_, given, activity) => {
  expect(rowActivity(...given)).toEqual(activity);
});

const from = (fields: Partial<ThreadMessage>) =>
  ({ role: "user", blocks: [{ kind: "text", text: "Hi" }], ...fields }) as ThreadMessage;

test.each<[string, ThreadMessage | undefined, boolean]>([
  ["the user's", from({ userId: "me" }), true],
  ["another person's", from({ userId: "you" }), false],
  ["one without a name on it", from({}), true],
  ["one from a messaging channel", from({ blocks: [{ kind: "channel_message" }] as never }), false],
  ["a bot's", from({ role: "bot" }), false],
  ["none", undefined, false],
])("own message: %s", (_, message, own) => {
  expect(isOwnThreadMessage(message, "me")).toBe(own);
});

test("what was folded under another message did not arrive last", () => {
  const messages = [from({ id: "m1" }), from({ id: "m2" })];
  expect(latestArrivalMessage(messages, new Map([["m2", "m1"]]))?.id).toBe("m1");
});
