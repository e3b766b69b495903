import type { ThinkingLevel } from "@/contract/base/records";
import type { ModelCredential } from "@/contract/models/records";
import { savedCompatibleModelIds } from "./compatibleModels";
import { credentialForModel, popularModelProvidersFirst } from "./connections";
import { clampCatalogThinkingLevel } from "./thinkingLevels";

const connection = (id: string, more: Partial<ModelCredential>): ModelCredential => ({
  id,
  provider: "p",
  label: id,
  hasKey: true,
  isDefault: false,
  ...more,
});

const server = { provider: "openai-compatible" };

test.each<[string, ModelCredential[], string, string | undefined]>([
  [
    "the better ranked of two that store it",
    [connection("a", { modelId: "m" }), connection("b", { modelId: "m", preferenceRank: 1 })],
    "p",
    "b",
  ],
  ["one that has it switched on", [connection("a", { enabledModelIds: ["m"] })], "p", "a"],
  [
    "none under the provider's other id",
    [connection("a", { provider: "azure", modelId: "m" })],
    "azure-openai-responses",
    undefined,
  ],
  [
    "the server that has it switched on, before the default one with other models",
    [
      connection("a", { ...server, isDefault: true, enabledModelIds: ["x"] }),
      connection("b", { ...server, enabledModelIds: ["m"] }),
    ],
    server.provider,
    "b",
  ],
  [
    "the default server, when it was never limited to some models",
    [
      connection("a", { ...server, enabledModelIds: ["x"] }),
      connection("b", { ...server, isDefault: true }),
    ],
    server.provider,
    "b",
  ],
])("a model is served by %s", (_, connections, provider, id) => {
  expect(credentialForModel(connections, provider, "m")?.id).toBe(id);
});

test.each<[ThinkingLevel, ThinkingLevel[] | undefined, ThinkingLevel | null]>([
  ["high", ["low", "medium"], "medium"],
  ["low", ["max", "high"], "high"],
  ["medium", undefined, "medium"],
  ["medium", [], null],
  ["off", undefined, null],
  ["high", ["off"], null],
])("level %s of a model that knows %j becomes %s", (level, supported, clamped) => {
  expect(clampCatalogThinkingLevel(level, supported)).toBe(clamped);
});

test("well-known providers come first, the others stay in order", () => {
  const providers = ["google", "z", "openai", "a"];
  expect(popularModelProvidersFirst(providers, (id) => id)).toEqual(["openai", "google", "z", "a"]);
});

test("models that were switched on come back only for their server", () => {
  const saved = connection("a", {
    ...server,
    baseUrl: "http://x.example/v1",
    enabledModelIds: ["m"],
  });
  expect(savedCompatibleModelIds(saved, " http://x.example ")).toEqual(["m"]);
  expect(savedCompatibleModelIds(saved, "http://y.example")).toEqual([]);
});
