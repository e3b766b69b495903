import type { InboxSpace } from "@/client/chats/inboxSnapshot";
import type { SearchHit } from "@/contract/thread/search";
import { activateUiLocale } from "@/i18n/activeLocale";
import { mobileSearchDestination, searchHitPreview, searchSheetRows } from "./searchRows";

beforeAll(() => activateUiLocale("en"));

const bot = (id: string, name: string, more = {}) => ({
  id,
  name,
  spaceId: "s",
  preview: "",
  ...more,
});
const spaces = [
  {
    id: "s",
    bots: [
      bot("n", "Nora", { preview: "the **dentist**" }),
      bot("a", "Atlas", { archivedAt: "x" }),
    ],
    groups: [{ id: "g", name: "Team", spaceId: "s", preview: "", members: [{ name: "Nora" }] }],
  },
] as unknown as InboxSpace[];
const hit = (more: Partial<SearchHit>): SearchHit => ({
  kind: "message",
  botId: "n",
  botName: "Nora",
  title: "Nora",
  snippet: "Hi",
  ...more,
});
const titles = (query: string, hits: SearchHit[] = []) =>
  searchSheetRows(spaces, query, hits).map(({ label, title }) => `${label} ${title}`);

test("without a query every chat is listed, and archived ones are not", () => {
  expect(titles("  ")).toEqual(["Bot Nora", "Group Team"]);
});

test("a chat that both have found is listed once", () => {
  const hits = [hit({ kind: "conversation" }), hit({ messageId: "m" }), hit({ messageId: "m" })];
  expect(titles("dentist", hits)).toEqual(["Bot Nora", "Message Nora"]);
  expect(titles("nothing", hits)).toEqual(["Bot Nora", "Message Nora"]);
});

test("a find leads to where it stands", () => {
  const open = (more: Partial<SearchHit>) => mobileSearchDestination(hit(more));
  const params = { botId: "n", name: "Nora" };
  expect(open({ messageId: "m" })).toEqual({
    pathname: "/thread",
    params: { ...params, messageId: "m" },
  });
  expect(open({ kind: "conversation", messageId: "m" })).toEqual({ pathname: "/thread", params });
  expect(open({ routineId: "r" })).toMatchObject({ pathname: "/routine" });
  expect(open({ kind: "file", artifactId: "f", messageId: "m" })).toEqual({
    pathname: "/thread",
    params: { ...params, messageId: "m" },
  });
});

test("a picture inside a message shows nothing of its data", () => {
  expect(searchHitPreview("See ![a](data:image/png;base64,AAAA")).toBe("See");
  expect(searchHitPreview("(So) ![a) b](data:image/png;base64,AAAA")).toBe("(So)");
  expect(searchHitPreview("See data:image/png;base64,AAAA here")).toBe("See here");
});
