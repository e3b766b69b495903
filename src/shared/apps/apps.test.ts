/*
 * Checks how catalog items, accounts and cards find each other although platforms spell app names
 * differently. The two builders make plain items and accounts, so that each test spells out only
 * the slug, name or status that it is about. The last test follows the whole path: a typed word
 * picks an item, the item becomes a card, and a connection under yet another spelling marks that
 * card.
 */
import type { Connection, ConnectionCatalogItem } from "@/contract/integrations/connections";
import {
  catalogItemAccounts,
  filterConnectionCatalogItems,
  nextCatalogAccountLabel,
} from "./appCatalog";
import { appConnectCard, connectedAppBlocks, matchAppCatalog } from "./appConnectBlocks";
import { buildFeaturedConnectorTiles, matchFeaturedConnectorId } from "./featuredApps";

const app = (slug: string, name = slug): ConnectionCatalogItem => ({
  connectorId: "composio",
  slug,
  name,
  logo: null,
  connected: false,
  noAuth: false,
});
/**
 * The name serves as id too, so accounts within one test need different names.
 */
const account = (displayName: string, status: Connection["status"], provider = "mail") => ({
  id: displayName,
  connectorId: "composio",
  provider,
  displayName,
  status,
  capabilities: [],
  createdAt: "",
});

// The number comes from how many accounts of the app still count, not from their names: Work and
// Home lead to Mail 3. Pending accounts count, while revoked ones and those of other apps don't.
test.each<[string, Connection[], string]>([
  ["the first account", [], "Mail"],
  ["after another app's account", [account("Notes", "connected", "notes")], "Mail"],
  [
    "after one and a pending one",
    [account("Mail", "connected"), account("Mail 2", "pending")],
    "Mail 3",
  ],
  ["after a pending one", [account("Mail", "pending")], "Mail 2"],
  ["after a removed one", [account("Mail", "revoked")], "Mail"],
  ["after renamed ones", [account("Work", "connected"), account("Home", "connected")], "Mail 3"],
])("the label of %s", (_, connections, label) => {
  expect(nextCatalogAccountLabel(connections, app("mail", "Mail"))).toBe(label);
});

// The last three texts leave nothing once plainName has removed all but a-z and 0-9, and no alias
// is empty, so they match no app.
test.each([
  ["Google Calendar", "google-calendar"],
  ["google_calendar", "google-calendar"],
  ["GCal", "google-calendar"],
  ["notion.so", "notion"],
  ["…", null],
  ["", null],
  ["日历", null],
])("%j is the featured app %j", (text, id) => {
  expect(matchFeaturedConnectorId(text)).toBe(id);
});

test("featured apps stand apart until somebody looks for them", () => {
  const catalog = [app("x1", "Google Drive"), app("trello", "Trello"), app("slackbot", "Slack")];
  const names = (query: string) =>
    filterConnectionCatalogItems(catalog, query).map(({ name }) => name);
  // Google Drive is left out by its name, as its slug x1 says nothing.
  expect(names(" ")).toEqual(["Trello"]);
  expect(names("DRIVE")).toEqual(["Google Drive"]);
  const tiles = buildFeaturedConnectorTiles(catalog);
  // Tiles follow the order of FEATURED, where google-drive comes before slack. The slug slackbot
  // counts as Slack because it is an alias.
  expect(tiles.filter(({ missing }) => !missing).map(({ item }) => item)).toEqual([
    catalog[0],
    catalog[2],
  ]);
  // An empty catalog proves nothing about an app, so no tile is marked as missing.
  expect(buildFeaturedConnectorTiles([]).some(({ missing }) => missing)).toBe(false);
});

test("accounts that are gone count for nothing", () => {
  const connections = [account("a", "revoked"), account("b", "error"), account("c", "pending")];
  // An account with an error is dropped like a revoked one; one that is still pending stays.
  expect(catalogItemAccounts(connections, app("mail")).map(({ id }) => id)).toEqual(["c"]);
});

test("a card is connected with the app that it asks for, whatever that is called", () => {
  const catalog = [app("google_calendar", "Calendar"), app("notes", "Notes")];
  const wanted = matchAppCatalog(catalog, " GCal ");
  const card = appConnectCard(wanted as ConnectionCatalogItem);
  expect(card.description).toBe("Search events and schedule meetings.");
  const other = appConnectCard(catalog[1] as ConnectionCatalogItem);
  // The card holds google_calendar and the connection says googlecalendar. They differ even in
  // lower case, so only the featured match brings them together.
  expect(connectedAppBlocks([card, other], "composio", "googlecalendar")).toEqual([
    { ...card, status: "connected" },
    other,
  ]);
});
