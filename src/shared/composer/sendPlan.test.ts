/*
 * Checks the composer's path from typed text to what is sent: finding the mention under the caret,
 * building the options, answering picker keys, and turning text plus mentions into a send plan.
 * The functions under test get plain values and are compared by what they return, so the cases
 * share no state and can run in any order. Two small builders, for mentions and for plans, keep
 * the cases down to the fields that matter.
 */
import type { ComposerMention } from "./mentionBindings";
import {
  buildComposerMentionOptions,
  composerMentionQuery,
  mentionConnectorsFrom,
} from "./mentionOptions";
import { resolveMentionPickerKey } from "./pickerKeys";
import { resolveComposerSendPlan, serializeComposerPrompt } from "./sendPlan";
import { truncateSlashDescription } from "./slashActions";

/**
 * The id equals the name, so an expected id such as "Daily run" is simply the mention's name.
 * Fields in more come last and win.
 */
const mention = (kind: ComposerMention["kind"], name: string, more: object = {}) => ({
  kind,
  id: name,
  name,
  ...more,
});
const plan = (text: string, mentions: ComposerMention[] = [], hasAttachments = false) =>
  resolveComposerSendPlan({ text, mentions, hasAttachments });

test("routines and groups leave the text, bots stay in it", () => {
  const mentions = [
    mention("bot", "Ann"),
    mention("routine", "Daily run"),
    mention("group", "Team"),
  ];
  expect(plan("@Ann  start @Daily run in @Team now", mentions)).toEqual({
    trimmed: "@Ann start in now",
    routineIds: ["Daily run"],
    rerouteGroupId: "Team",
    rerouteGroupName: "Team",
    mentionPayload: [{ kind: "bot", id: "Ann" }],
    shouldSend: true,
    shouldOpenGroup: true,
    shouldRunRoutines: true,
    isNoOp: false,
  });
});

test("only the mention that was picked is cut out, not the same words beside it", () => {
  const routine = mention("routine", "Daily", { ranges: [{ start: 0, end: 6 }] });
  expect(plan("@Daily is better than @Daily", [routine]).trimmed).toBe("is better than @Daily");
});

test("an app without a sign-in is named to the bot, a connected one by its id", () => {
  const drive = mention("connector", "Drive", { authStatus: "connected", connectionId: "c1" });
  const notes = mention("connector", "Notes", { authStatus: "needs_auth" });
  const both = plan("Look @Drive @Notes", [drive, notes]);
  // Both names are cut from the text. Notes has no connection, so it comes back as a sentence for
  // the bot and is missing from the payload.
  expect(both.trimmed).toBe("Look\n\nUse these connectors if relevant: Notes.");
  expect(both.mentionPayload).toEqual([{ kind: "connector", id: "c1" }]);
  // With its only mention cut out the message would be empty, so the connector's name is put back
  // as the text.
  expect(plan("@Drive", [drive]).trimmed).toBe("@Drive");
});

test("nothing to do is known before anything is sent", () => {
  // Blank text alone is a no-op, but an attachment is enough to send.
  expect([plan(" ").isNoOp, plan(" ", [], true).isNoOp]).toEqual([true, false]);
});

test.each([
  ["a started name", "Hi @sc", undefined, { start: 3, end: 6, query: "sc" }],
  ["a caret in its middle", "@scout", 3, { start: 0, end: 6, query: "sc" }],
  [
    "a known name with a space",
    "@Ann Lee",
    6,
    { start: 0, end: 8, query: "Ann L", name: "ann lee" },
  ],
  ["an e-mail address", "me@sc", undefined, undefined],
  ["a name with an accent", "Hi @Jürg", undefined, { start: 3, end: 8, query: "Jürg" }],
  ["a word without a space before it", "会議は@スカを呼ぶ", 6, { start: 3, end: 6, query: "スカ" }],
])("%s opens the picker as it should", (_, text, at, query) => {
  expect(composerMentionQuery(text, at, at, [{ name: "Ann Lee" }])).toEqual(query);
});

test("options come in order, and routines of one name say whose they are", () => {
  const routine = (id: string, botName: string) => ({
    id,
    name: "Daily",
    crons: ["0 9 * * *"],
    botId: id,
    botName,
  });
  // The query is matched without its leading space and regardless of case. "Dinner" would match
  // too but is the current group, and Ann doesn't match.
  const options = buildComposerMentionOptions({
    query: " D",
    includeEveryone: true,
    currentGroupId: "own",
    bots: [
      { id: "dora", name: "Dora" },
      { id: "ann", name: "Ann" },
    ],
    groups: [{ id: "own", name: "Dinner" }],
    routines: [routine("1", "Ann"), routine("2", "")],
    connectors: [{ id: "d", name: "Drive", authStatus: "needs_auth" }],
  });
  expect(options.map(({ name, subtitle }) => [name, subtitle])).toEqual([
    ["Dora", "Bot"],
    ["Daily", "Every day at 9:00 AM (Ann)"],
    ["Daily", "Every day at 9:00 AM"],
    ["Drive", "Needs auth"],
  ]);
});

test("an app is offered once, connected or to be connected", () => {
  const item = { connectorId: "x", connected: false, noAuth: false };
  const connection = {
    id: "c1",
    provider: "gmail",
    displayName: "Mail",
    status: "connected",
  } as const;
  // The slug "GMAIL" and the provider "gmail" differ in case but mean one app, so the catalog
  // entry gives way to the connection.
  const catalog = [
    { ...item, slug: "GMAIL", name: "Gmail" },
    { ...item, slug: "notes", name: "Notes" },
  ];
  expect(
    mentionConnectorsFrom([connection, { ...connection, status: "error" }], catalog).map(
      ({ id }) => id,
    ),
  ).toEqual(["c1", "catalog:x:notes"]);
});

test("a chosen skill is the prompt's first line", () => {
  const skill = { name: "plan" };
  expect(serializeComposerPrompt("  ", skill)).toBe("/plan");
  // With a skill only the start of the text is trimmed, so the space after "a" stays.
  expect(serializeComposerPrompt(" a ", skill)).toBe("/plan\na ");
  expect(serializeComposerPrompt(" a ", undefined)).toBe("a");
});

test("a description is cut by characters, not by halves of them", () => {
  // Each emoji takes two UTF-16 units, so 72 of them have a length of 144 and still fit. With 73,
  // the result is 71 emoji and the ellipsis.
  expect(truncateSlashDescription("😀".repeat(72))).toBe("😀".repeat(72));
  expect([...truncateSlashDescription("😀".repeat(73))]).toHaveLength(72);
});

/**
 * The last of three options is highlighted, which is why ArrowDown wraps to 0. Each row overrides
 * what it needs.
 */
const key = { optionCount: 3, highlightedIndex: 2, isComposing: false };
test.each([
  [{ key: "ArrowDown" }, { type: "move", index: 0 }],
  [{ key: "Enter" }, { type: "complete", index: 2 }],
  [{ key: "Enter", shiftKey: true }, { type: "none" }],
  [{ key: "Enter", ctrlKey: true }, { type: "send" }],
  [{ key: "Enter", optionCount: 0 }, { type: "send" }],
  [{ key: "Enter", isComposing: true }, { type: "none" }],
  [{ key: "Escape" }, { type: "dismiss" }],
])("%o does %o", (pressed, action) => {
  expect(resolveMentionPickerKey({ ...key, ...pressed })).toEqual(action);
});
