/** The cards with which a bot asks the user to connect an app. */
import type { ConnectionCatalogItem } from "@/contract/integrations/connections";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { featuredConnectorProvidersMatch, matchFeaturedConnectorId } from "./featuredApps";

type AppConnectBlock = Extract<MessageBlock, { kind: "app_connect" }>;

/** The platform of cards that name none. */
const DEFAULT_CONNECTOR = "composio";

/**
 * appConnectCard compares each first word with the lower-cased slug, so the words stay in lower
 * case. Entries for featured apps also match other spellings, as googlecalendar does
 * google_calendar. Entries for googledocs and hackernews have no alias there and need the slug
 * itself.
 */
const DESCRIPTIONS: readonly (readonly [app: string, description: string])[] = [
  ["slack", "Search, read, and send messages."],
  ["gmail", "Search, read, draft, and send email."],
  ["googlecalendar", "Search events and schedule meetings."],
  ["notion", "Search and edit pages and databases."],
  ["googledocs", "Draft and edit documents."],
  ["hackernews", "Search stories and discussions."],
];

export function appConnectCard(item: ConnectionCatalogItem): AppConnectBlock {
  const { connectorId, slug, name, logo, connected } = item;
  const described = DESCRIPTIONS.find(
    ([app]) => app === slug.toLowerCase() || featuredConnectorProvidersMatch(app, slug),
  );
  // An app without an entry in DESCRIPTIONS still gets its card, with an empty description.
  return {
    kind: "app_connect",
    connectorId,
    provider: slug,
    name,
    description: described?.[1] ?? "",
    logo: logo ?? null,
    status: connected ? "connected" : "pending",
  };
}

/** What the bot that asked is told. */
export const appConnectedInput = (
  botId: string,
  threadId: string,
  { connectorId, provider }: Pick<AppConnectBlock, "connectorId" | "provider">,
  messageId?: string,
) => ({
  botId,
  threadId,
  ...(messageId && { messageId }),
  ...(connectorId !== undefined && { connectorId }),
  provider,
});

/** The app that somebody means with a word. */
export function matchAppCatalog(
  catalog: readonly ConnectionCatalogItem[],
  text: string,
): ConnectionCatalogItem | undefined {
  const wanted = text.trim().toLowerCase();
  // " GCal " arrives here as "gcal" and becomes "google-calendar", which then finds a catalog item
  // with the slug google_calendar.
  const featured = matchFeaturedConnectorId(wanted);
  // An exact slug or name wins over a featured alias anywhere in the catalog. The check of
  // featured matters: without it, a word that is no featured app would give null and match the
  // first item whose slug gives null too.
  return (
    catalog.find(
      ({ slug, name }) => slug.toLowerCase() === wanted || name.toLowerCase() === wanted,
    ) ?? catalog.find(({ slug }) => featured && matchFeaturedConnectorId(slug) === featured)
  );
}

export function matchesAppConnection(
  block: MessageBlock,
  connectorId: string,
  provider: string,
): boolean {
  // Lower case is enough for apps outside the featured ones; the featured match adds their other
  // spellings.
  return (
    block.kind === "app_connect" &&
    (block.connectorId ?? DEFAULT_CONNECTOR) === connectorId &&
    (block.provider.toLowerCase() === provider.toLowerCase() ||
      featuredConnectorProvidersMatch(block.provider, provider))
  );
}

/**
 * Each matching card is replaced by a copy, and the given blocks stay unchanged. Other blocks are
 * passed on as the same objects.
 */
export const connectedAppBlocks = (
  blocks: readonly MessageBlock[],
  connectorId: string,
  provider: string,
): MessageBlock[] =>
  blocks.map((block) =>
    matchesAppConnection(block, connectorId, provider)
      ? ({ ...block, status: "connected" } as AppConnectBlock)
      : block,
  );
