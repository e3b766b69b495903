import type { ModelCredential } from "@/contract/models/records";
import {
  type ConnectionForm,
  compatibleConnectionReady,
  connectionFormFields,
  modelConnectRequest,
} from "./connectionForm";

const entry = {
  provider: "p",
  providerName: "Pine",
  id: "m",
  label: "M",
  thinkingLevels: ["low"] as const,
};
const server = { provider: "openai-compatible", id: "server", label: "Server" };
const stored: ModelCredential = {
  id: "c",
  provider: "p",
  label: "Pine",
  hasKey: true,
  isDefault: true,
  modelId: "m",
};
const storedServer = { ...stored, provider: server.provider, baseUrl: "https://ollama.com/v1" };

function request(
  provider: "p" | "openai-compatible",
  typed: Partial<ConnectionForm>,
  more: { credential?: ModelCredential; settingsOnly?: boolean } = {},
) {
  const selected =
    provider === "p" ? { ...entry, thinkingLevels: [...entry.thinkingLevels] } : server;
  const { credential, settingsOnly = false } = more;
  const start = { catalog: [selected], provider, modelId: "m", presetBaseUrl: undefined };
  const form: ConnectionForm = {
    ...connectionFormFields({ ...start, credential }),
    apiKey: "",
    modelId: "m",
    headerRows: null,
    ...typed,
  };
  return modelConnectRequest({
    form,
    selected,
    credential,
    credentialId: credential?.id ?? null,
    settingsOnly,
    makeDefault: { makeDefault: false, scope: "account" },
  });
}

test.each([
  ["a key of seven characters", { apiKey: " 1234567 " }, {}, { status: "incomplete" }],
  ["no key and no connection", {}, {}, { status: "incomplete" }],
  [
    "a whole key",
    { apiKey: "12345678" },
    {},
    { savingLimitOnly: false, input: { maxTokens: null, label: "Pine" } },
  ],
  [
    "an empty limit",
    { maxTokens: " " },
    { credential: stored },
    { savingLimitOnly: true, input: { maxTokens: null } },
  ],
  [
    "a limit of nothing",
    { maxTokens: "0" },
    { credential: stored },
    { status: "invalid", field: "maxTokens" },
  ],
  [
    "a limit beyond all models",
    { maxTokens: "131073" },
    { credential: stored },
    { status: "invalid" },
  ],
])("a provider of the catalogue, given %s", (_, typed, more, expected) => {
  expect(request("p", typed, more)).toMatchObject(expected);
});

test("saving the limits sends no name, no key that is being typed and no unchanged level", () => {
  const more = { credential: stored, settingsOnly: true };
  const saved = request("p", { apiKey: "12345678", maxTokens: "9" }, more);
  expect(saved).toMatchObject({ status: "ready", input: { maxTokens: 9, credentialId: "c" } });
  expect(saved).not.toHaveProperty("input.apiKey");
  expect(saved).not.toHaveProperty("input.label");
  expect(saved).not.toHaveProperty("input.thinkingLevel");
  const other = request("p", { thinkingLevel: "max" }, more);
  expect(other).toMatchObject({ input: { thinkingLevel: "low" } });
});

const local = { baseUrl: " http://x.example " };

test.each([
  ["no address", {}, { status: "incomplete" }],
  ["no output limit", { ...local, maxTokens: "" }, { field: "maxTokens" }],
  ["no context limit", { ...local, contextWindow: "" }, { field: "contextWindow" }],
  [
    "no image at all",
    { ...local, supportsImages: true, maxImagesPerPrompt: "0" },
    { field: "maxImagesPerPrompt" },
  ],
  [
    "as many images as one likes",
    { ...local, supportsImages: true },
    { input: { maxImagesPerPrompt: null } },
  ],
  [
    "a level for a model that doesn't think",
    { ...local, thinkingLevel: "high" as const },
    { input: { thinkingLevel: null } },
  ],
  [
    "the chosen model among those that are switched on",
    { ...local, enabledModelIds: ["m", "n"] },
    { input: { baseUrl: "http://x.example", modelId: "m", enabledModelIds: ["n"] } },
  ],
])("a server of one's own, given %s", (_, typed, expected) => {
  expect(request("openai-compatible", typed)).toMatchObject(expected);
});

const row = (name: string) => ({ name, value: "1" });
const cloud = { apiKey: "", baseUrl: "https://ollama.com", modelId: "m", headerRows: null };

test.each([
  ["an open server needs no key", { ...cloud, baseUrl: "http://x.example" }, undefined, true],
  ["Ollama Cloud does", cloud, undefined, false],
  ["and has one that was stored for it", cloud, storedServer, true],
  ["unless blanks are typed over it", { ...cloud, apiKey: " " }, storedServer, false],
  ["a header twice", { ...cloud, headerRows: [row("a"), row("A")] }, storedServer, false],
])("ready to save: %s", (_, form, credential, isReady) => {
  expect(compatibleConnectionReady(form, credential)).toBe(isReady);
});
