/**
 * The providers and models of this server. They are made up: each provider is connected in another
 * way, so that every form of the app can be seen.
 */
import {
  CLOUDFLARE_AI_GATEWAY_PROVIDER_ID,
  CLOUDFLARE_WORKERS_AI_PROVIDER_ID,
} from "@/contract/models/cloudflare";
import { OPENAI_COMPATIBLE_PROVIDER_ID } from "@/contract/models/limits";
import type { ModelCatalogEntry } from "@/contract/models/records";
import type { ModelRoleChoice } from "@/contract/models/roles";
import type { Space } from "../world/Space";

/** Answers as long as nobody has chosen another one. */
export const USUAL_MODEL: ModelRoleChoice = { provider: "local", modelId: "script" };

/** A model that always fails, so that its fallbacks step in. */
export const FAILING_MODEL_ID = "always-fails";

/** The server has credentials of its own for this one. */
export const HOST_PROVIDER = { provider: "hazel", source: "Hazel CLI" };

const LOCAL = { provider: "local", providerName: "Local", managed: true, images: true } as const;

const provider = (
  id: string,
  providerName: string,
  about: Partial<ModelCatalogEntry>,
  models: Record<string, Partial<ModelCatalogEntry>>,
): ModelCatalogEntry[] =>
  Object.entries(models).map(([label, more]) => ({
    provider: id,
    providerName,
    id: label.toLowerCase().replace(/[^\p{L}\p{N}.]+/gu, "-"),
    label,
    ...about,
    ...more,
  }));

const thinks = { reasoning: true, thinkingLevels: ["low", "medium", "high"] } as const;
const thinking = { ...thinks, thinkingLevels: [...thinks.thinkingLevels] };
const textOnly = { images: false };

const VENDORS = ["Alder", "Rowan", "松", "Сосна", "Juniper & Sons"];

/** Passes on the models of others, more than anybody scrolls through. */
const orchard = provider(
  "orchard",
  "Orchard",
  { auth: "api-key" },
  Object.fromEntries(
    Array.from({ length: 300 }, (_, at) => [
      `${VENDORS[Math.floor(at / 60)]}: Model ${at + 1}`,
      at % 4 ? {} : textOnly,
    ]),
  ),
);

const MODELS: readonly ModelCatalogEntry[] = [
  { ...LOCAL, id: USUAL_MODEL.modelId, label: "Script", recommended: true },
  { ...LOCAL, id: FAILING_MODEL_ID, label: "Always fails" },
  ...provider(
    "example",
    "Example",
    { auth: "api-key" },
    { "Example Large": { ...thinking, images: true }, "Example Small": textOnly },
  ),
  ...provider(
    "birch",
    "Birch",
    { auth: "both", signIn: "device-code", oauthLabel: "Sign in with Birch" },
    { "Birch Pro": { ...thinking, recommended: true }, "Birch Mini": {} },
  ),
  ...provider("cedar", "Cedar", { auth: "oauth", signIn: "auth-url" }, { "Cedar One": thinking }),
  ...provider("elm", "Elm", { auth: "oauth" }, { "Elm Chat": {} }),
  ...provider(HOST_PROVIDER.provider, "Hazel", { auth: "api-key" }, { "Hazel 3": {} }),
  ...provider(
    CLOUDFLARE_WORKERS_AI_PROVIDER_ID,
    "Cloudflare Workers AI",
    { auth: "api-key" },
    { "Worker 7B": textOnly },
  ),
  ...provider(
    CLOUDFLARE_AI_GATEWAY_PROVIDER_ID,
    "Cloudflare AI Gateway",
    { auth: "api-key" },
    { "Gateway 70B": {} },
  ),
  ...orchard,
  {
    provider: OPENAI_COMPATIBLE_PROVIDER_ID,
    providerName: "OpenAI-compatible",
    id: "own-server",
    label: "Own server",
    auth: "api-key",
    placeholder: true,
  },
];

const ofSpaces = new WeakMap<Space, ModelCatalogEntry[]>();

/** Gives a space models that no other one has. */
export function addSpaceModels(space: Space, labels: readonly string[]) {
  const models = labels.map((label) => ({ ...LOCAL, id: label.toLowerCase(), label }));
  ofSpaces.set(space, models);
}

export const catalogOf = (space: Space): ModelCatalogEntry[] => [
  ...MODELS,
  ...(ofSpaces.get(space) ?? []),
];
