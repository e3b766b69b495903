import type { InboxBot, InboxGroup, InboxSpace } from "@/client/chats/inboxSnapshot";
import { activateUiLocale } from "@/i18n/activeLocale";
import { type InboxItem, inboxItemKey } from "../inbox/inboxItems";
import { homeItems, inboxSpaces, shareItems } from "./derivedInbox";

const NO_MARKS = { unreadOverrides: new Map<string, boolean>(), archiving: new Set<string>() };
const bot = (id: string, pinned = false) => ({ id, pinned, sectionId: null }) as InboxBot;
const group = (id: string, pinned = false) =>
  ({ id, pinned, sectionId: null }) as unknown as InboxGroup;
const space = (id: string, more: Partial<InboxSpace>): InboxSpace => ({
  id,
  name: id,
  isDefault: false,
  hasContent: true,
  bots: [],
  groups: [],
  botSections: [],
  ...more,
});
const account = { userId: "ada", spaceId: "studio", name: "Ada" };
const nothing = { bots: [], groups: [], botSections: [], spaces: [] };
const keys = (items: readonly InboxItem[]) => items.map(inboxItemKey);

const mine = space("mine", {
  isDefault: true,
  name: "Personal",
  bots: [bot("nora", true), bot("milo")],
  groups: [group("team", true)],
});
const studio = space("studio", { bots: [bot("old")] });
const loaded = {
  bots: [bot("ines", true), bot("otto")],
  groups: [],
  botSections: [],
  spaces: [mine, studio],
  account,
};

beforeAll(() => activateUiLocale("en"));

test("the current space shows its own lists, the others what is known of them", () => {
  const spaces = inboxSpaces(loaded, NO_MARKS);
  expect(spaces.map(({ bots }) => bots.map(({ id }) => id))).toEqual([
    ["nora", "milo"],
    ["ines", "otto"],
  ]);
});

test("pinned chats of all spaces stand on top, those of the current one first", () => {
  const items = homeItems(inboxSpaces(loaded, NO_MARKS), new Set(), "studio");
  expect(items[0]).toMatchObject({
    chats: [{ bot: { id: "ines" } }, { bot: { id: "nora" } }, { group: { id: "team" } }],
  });
  expect(keys(items)).toEqual(["pinned", "heading-mine", "milo", "heading-studio", "otto"]);
});

test("only bots can be shared with, in spaces that have any", () => {
  const spaces = [mine, space("empty", { groups: [group("crew")] })];
  expect(keys(shareItems(spaces, new Set()))).toEqual(["heading-mine:pinned", "nora", "milo"]);
});

test("the first space has a name in the user's language, also before it is listed", () => {
  activateUiLocale("de");
  const names = [loaded, { ...nothing, account }, nothing].map((known) =>
    inboxSpaces(known, NO_MARKS).map(({ name }) => name),
  );
  activateUiLocale("en");
  expect(names).toEqual([["Persönlich", "studio"], ["Persönlich"], []]);
});

test("a chat that is being archived has left every list", () => {
  const archiving = new Set(["bot:milo", "bot:otto"]);
  const spaces = inboxSpaces(loaded, { ...NO_MARKS, archiving });
  expect(spaces.flatMap(({ bots }) => bots.map(({ id }) => id))).toEqual(["nora", "ines"]);
});
