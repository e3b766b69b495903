/** The order in which the service lists plugins: the recommended first, then the complete ones. */
import type { MarketplaceEntry } from "../plugins/marketplaceEntry";

const RECOMMENDED = [
  "github",
  "stripe",
  "vercel",
  "figma",
  "hubspot",
  "salesforce",
  "sentry",
  "supabase",
  "calcom",
  "zoom",
  "datadog",
  "attio",
  "intercom",
  "cloudflare",
  "neon",
  "docusign",
];

export const isRecommendedPlugin = ({ name }: Pick<MarketplaceEntry, "name">) =>
  RECOMMENDED.includes(name);

const rank = ({ name }: MarketplaceEntry) =>
  isRecommendedPlugin({ name }) ? RECOMMENDED.indexOf(name) : RECOMMENDED.length;

const penalty = ({ logo, description }: MarketplaceEntry) => (logo ? 0 : 2) + (description ? 0 : 1);

export const comparePlugins = (one: MarketplaceEntry, other: MarketplaceEntry): number =>
  rank(one) - rank(other) ||
  penalty(one) - penalty(other) ||
  one.displayName.localeCompare(other.displayName) ||
  one.id.localeCompare(other.id);
