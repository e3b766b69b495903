/** Listing the models that can be picked, compared with reading the catalogue from its JSON. */
import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import { connectedModelChoices } from "@/shared/models/modelChoices";

const LIMIT = 2;
const ROUNDS = 60;

const catalog: ModelCatalogEntry[] = Array.from({ length: 2_000 }, (_, at) => ({
  provider: `provider-${at % 20}`,
  providerName: `Provider ${at % 20}`,
  id: `vendor-${at % 7}/model-${at}.5-large`,
  label: at % 3 ? `Vendor ${at % 7}: Model ${at}.5 Large` : `模型 ${at}`,
  auth: "api-key",
  reasoning: true,
  thinkingLevels: ["low", "medium", "high"],
  images: at % 2 === 0,
}));
/** Each stores its model under a name that is not in the catalogue to the letter. */
const connections: ModelCredential[] = Array.from({ length: 20 }, (_, at) => ({
  id: `connection-${at}`,
  provider: `provider-${at}`,
  label: `Connection ${at}`,
  hasKey: true,
  isDefault: false,
  modelId: `Vendor ${at % 7}: Model ${at}.5 Large`,
}));

const text = JSON.stringify(catalog);
let [parsing, listing] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
for (let round = 0; round < ROUNDS; round++) {
  const start = performance.now();
  const parsed = JSON.parse(text);
  const between = performance.now();
  const choices = connectedModelChoices(connections, parsed);
  const end = performance.now();
  if (choices.length !== catalog.length) throw new Error("Models are missing");
  parsing = Math.min(parsing, between - start);
  listing = Math.min(listing, end - between);
}
const ratio = listing / parsing;
console.log(`2,000 models to pick from: ×${ratio.toFixed(2)} of parsing them, limit ×${LIMIT}`);
if (ratio > LIMIT) process.exitCode = 1;
