/** What plugins are for. Registries sort them in their own ways, or not at all. */
import type { MarketplaceEntry } from "./marketplaceEntry";

/**
 * The order matters: `pluginCategories` returns its result in this order, whatever the order of
 * the plugins.
 */
export const PLUGIN_CATEGORIES = [
  "productivity",
  "communication",
  "sales",
  "marketing",
  "finance",
  "people",
  "design",
  "code",
  "data",
  "ops",
] as const;
export type PluginCategory = (typeof PLUGIN_CATEGORIES)[number];

/** Stands for plugins without a category. */
export const OTHER_PLUGINS = "other";

/**
 * Names are separated by exactly one space, since they are split at each one, and a second space
 * would add an empty name. They must equal an entry's `name` to the letter, not its `displayName`.
 * The record type demands a list for each category.
 */
const NAMES: Record<PluginCategory, string> = {
  productivity:
    "google-drive google-calendar google-docs google-sheets google-slides outlook-calendar onedrive sharepoint todoist calendly calcom smartsheet wrike coda guru craft mem readwise trello lark feishu zoom fireflies otter fathom circleback plaud docusign typeform jotform gamma quo",
  communication:
    "gmail outlook teams whatsapp-business ringcentral-phone ringcentral-chat intercom zoho-desk x stable",
  sales:
    "salesforce salesforce-headless-360 hubspot gong clay outreach amplemarket attio hunter zoho-crm highlevel pitchbook shopify-store jobber",
  marketing:
    "google-ads klaviyo customer-io mailerlite brevo semrush ahrefs similarweb x-ads meta-ads tiktok-for-business buffer beehiiv meltwater profound helena omneky godaddy",
  finance:
    "stripe navan brex xero finance webull sp-global interactive-brokers daloopa robinhood coinbase etoro-trading x-money quickbooks-online zoho-books square finary",
  people: "ashby greenhouse juicebox upwork workable workday gusto",
  design: "figma framer excalidraw canva videogen html-css-to-image",
  code: "github playwright",
  data: "google-cloud-bigquery power-bi databricks-genie-one posthog-mcp statsig",
  ops: "vanta tailscale servicenow",
};

/**
 * Turns the lists around for lookup by name, such as "figma" to "design". A name in two lists
 * would keep the later category.
 */
const BY_NAME = new Map(
  PLUGIN_CATEGORIES.flatMap((category) =>
    NAMES[category].split(" ").map((name) => [name, category] as const),
  ),
);

/** What registries call them. */
const ALIASES = new Map<string, PluginCategory>([
  ["productivity", "productivity"],
  ["development", "code"],
  ["developer-tools", "code"],
  ["deployment", "ops"],
  ["monitoring", "ops"],
  ["observability", "ops"],
  ["security", "ops"],
  ["database", "data"],
  ["media", "design"],
  ["design", "design"],
  ["marketing", "marketing"],
  ["finance", "finance"],
]);

/**
 * The name decides before the registry does: "figma" filed under "development" is still "design".
 * Otherwise the registry's word is looked up, so "monitoring" gives "ops", while an unknown word,
 * an empty one or null gives null.
 */
export const pluginCategory = ({
  name,
  category,
}: Pick<MarketplaceEntry, "name" | "category">): PluginCategory | null =>
  BY_NAME.get(name) ?? (category ? (ALIASES.get(category) ?? null) : null);

/** The categories that occur in a list. */
export function pluginCategories(entries: readonly MarketplaceEntry[]): PluginCategory[] {
  // The set may also hold null, for plugins without a category. Filtering the fixed list leaves
  // that out.
  const found = new Set(entries.map(pluginCategory));
  return PLUGIN_CATEGORIES.filter((category) => found.has(category));
}
