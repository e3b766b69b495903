import type { InboxBot, InboxGroup, InboxSpace } from "@/client/chats/inboxSnapshot";
import type { BotSection } from "@/contract/bots/groups";
import { activateUiLocale } from "@/i18n/activeLocale";
import {
  type InboxItem,
  inboxHasNoChats,
  inboxItemKey,
  inboxNeedsCreateHint,
  inboxSignal,
  spaceInboxItems,
} from "./inboxItems";

beforeAll(() => activateUiLocale("en"));

const bot = (id: string, more: Partial<InboxBot> = {}) =>
  ({ id, pinned: false, sectionId: null, unread: false, status: "idle", ...more }) as InboxBot;
const group = (id: string, more: Partial<InboxGroup> = {}) =>
  ({
    id,
    pinned: false,
    sectionId: null,
    unread: false,
    members: [],
    ...more,
  }) as unknown as InboxGroup;
const section = (id: string, position: number) => ({ id, name: id, position }) as BotSection;
const space = (id: string, more: Partial<InboxSpace> = {}): InboxSpace => ({
  id,
  name: id,
  isDefault: true,
  hasContent: true,
  bots: [],
  groups: [],
  botSections: [],
  ...more,
});

/** Headings as their titles, chats as their ids. */
const shown = (items: readonly InboxItem[]) =>
  items.map((item) => (item.type === "heading" ? `# ${item.title}` : inboxItemKey(item)));

const work = section("work", 1);
const home = section("home", 0);

test.each<[string, InboxSpace[], string[]]>([
  [
    "who has one space with chats sees only chats",
    [space("mine", { bots: [bot("nora")], groups: [group("team")] })],
    ["nora", "group-team"],
  ],
  ["an empty space is named", [space("mine")], ["# mine"]],
  [
    "so is one that others share",
    [space("ours", { isDefault: false, bots: [bot("nora")] })],
    ["# ours", "nora"],
  ],
  [
    "two spaces are told apart",
    [space("mine", { bots: [bot("nora")] }), space("studio", { bots: [bot("ines")] })],
    ["# mine", "nora", "# studio", "ines"],
  ],
  [
    "pinned chats come first, then the sections in their order, then the rest",
    [
      space("mine", {
        botSections: [work, home],
        bots: [
          bot("rest"),
          bot("gone", { sectionId: "deleted" }),
          bot("desk", { sectionId: "work" }),
          bot("top", { sectionId: "work", pinned: true }),
        ],
        groups: [group("team", { sectionId: "work" })],
      }),
    ],
    ["# Pinned", "top", "# home", "# work", "desk", "group-team", "# Unassigned", "rest", "gone"],
  ],
  [
    "chats with news come first, bots and groups together, and pinned ones keep their places",
    [
      space("mine", {
        bots: [
          bot("p1", { pinned: true, updatedAt: "2026-01-01T00:00:00Z" }),
          bot("p2", { pinned: true, updatedAt: "2026-01-09T00:00:00Z" }),
          bot("old", { updatedAt: "2026-01-01T00:00:00Z" }),
          bot("new", { updatedAt: "2026-01-03T00:00:00Z" }),
        ],
        groups: [group("team", { updatedAt: "2026-01-02T00:00:00Z" })],
      }),
    ],
    ["# Pinned", "p1", "p2", "new", "group-team", "old"],
  ],
])("%s", (_, spaces, expected) => {
  expect(shown(spaceInboxItems(spaces))).toEqual(expected);
});

test("a folded section keeps its count and hides its chats", () => {
  const mine = space("mine", { botSections: [work], bots: [bot("desk", { sectionId: "work" })] });
  const folded = spaceInboxItems([mine], new Set(["mine:section:work"]));
  expect(folded).toMatchObject([{ key: "mine:section:work", collapsed: true, count: 1 }]);
  expect(inboxHasNoChats(folded)).toBe(false);
});

test("only the sections of the current space can be changed", () => {
  const spaces = ["mine", "studio"].map((id) => space(id, { botSections: [work] }));
  const sections = spaceInboxItems(spaces, undefined, "studio").filter(
    (item) => item.type === "heading" && !item.space,
  );
  expect(sections).toMatchObject([{ key: "mine:section:work" }, { sectionId: "work" }]);
  expect(sections[0]).not.toHaveProperty("sectionId");
});

test("the pinned chats signal together what each of them would", () => {
  const chats = [
    bot("a", { unread: true }),
    bot("b", { unread: true, status: "waiting_takeover" }),
  ].map((each) => ({ type: "bot" as const, bot: each }));
  const team = { type: "group" as const, group: group("team", { unread: true }) };
  expect(inboxSignal({ type: "pinned", chats: [...chats, team] })).toEqual({
    unread: 3,
    attention: 1,
  });
});

test.each<[string, InboxItem[], boolean, boolean]>([
  ["nothing at all", [], true, false],
  ["headings alone", spaceInboxItems([space("mine", { botSections: [work] })]), true, true],
  ["a chat", spaceInboxItems([space("mine", { bots: [bot("nora")] })]), false, false],
  ["pinned chats", [{ type: "pinned", chats: [] }], false, false],
])("an inbox with %s", (_, items, isEmpty, needsHint) => {
  expect(inboxHasNoChats(items)).toBe(isEmpty);
  expect(inboxNeedsCreateHint(items)).toBe(needsHint);
});
