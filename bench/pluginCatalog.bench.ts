/** A thousand plugins are matched with a thousand apps each time the screen of apps gets new ones. */
import type { ConnectionCatalogItem } from "@/contract/integrations/connections";
import { browsablePlugins } from "@/shared/plugins/managedApps";
import type { MarketplaceEntry } from "@/shared/plugins/marketplaceEntry";

const COUNT = 1_000;
const ROUNDS = 60;
const LIMIT = 2;

const numbers = Array.from({ length: COUNT }, (_, at) => at);
const catalog: ConnectionCatalogItem[] = numbers.map((at) => ({
  connectorId: "composio",
  slug: `app_number_${at}`,
  name: `App Number ${at}`,
  logo: `https://logos.example.com/app-${at}.png`,
  connected: at % 9 === 0,
  noAuth: false,
}));
const entries: MarketplaceEntry[] = numbers.map((at) => ({
  id: `registry/plugin-${at}`,
  name: `plugin-${at}`,
  displayName: at % 3 === 0 ? `App Number ${at}` : `Plugin ${at}`,
  description: "Reads and writes what you keep there, and tells your bots what has changed.",
  keywords: ["notes", "tasks"],
  category: "productivity",
  logo: null,
  homepage: `https://plugin-${at}.example.com/`,
  domains: [`plugin-${at}.example.com`],
  registry: "https://registry.example.com/plugins.json",
  source: `https://github.com/example/plugin-${at}`,
  installedSource: `https://github.com/example/plugin-${at}`,
  hasConnector: at % 2 === 0,
  skillCount: at % 4,
}));
const text = JSON.stringify({ catalog, entries });

let parsing = Number.POSITIVE_INFINITY;
let matching = Number.POSITIVE_INFINITY;
for (let round = 0; round < ROUNDS; round += 1) {
  const start = performance.now();
  const answer = JSON.parse(text) as { catalog: typeof catalog; entries: typeof entries };
  const between = performance.now();
  browsablePlugins(answer.entries, answer.catalog);
  parsing = Math.min(parsing, between - start);
  matching = Math.min(matching, performance.now() - between);
}
const ratio = matching / parsing;
console.log(
  `Matching ${COUNT} plugins with ${COUNT} apps: ×${ratio.toFixed(1)} of parsing them, limit ×${LIMIT}`,
);
if (ratio > LIMIT) process.exitCode = 1;
