import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import { chatModelChoices, connectedModelChoices } from "./modelChoices";
import { groupModelChoices } from "./modelSearch";

const catalog: ModelCatalogEntry[] = [
  { provider: "p", providerName: "Pine", id: "one", label: "One", images: false },
  { provider: "p", providerName: "Pine", id: "two", label: "Vendor: Two" },
  { provider: "free", providerName: "Free", id: "gift", label: "Gift", managed: true },
];

const connection = (more: Partial<ModelCredential>): ModelCredential => ({
  id: "c",
  provider: "p",
  label: "Mine",
  hasKey: true,
  isDefault: false,
  ...more,
});

const GIFT = "free::gift";

test.each([
  ["nothing stored: the whole catalogue of its provider", {}, ["p::one", "p::two", GIFT]],
  ["a listed model in another form", { modelId: "ONE" }, ["p::one", "p::two", GIFT]],
  ["a model that is not listed", { modelId: "old" }, ["p::old", GIFT]],
  [
    "models that are switched on, as they are written",
    { enabledModelIds: ["ONE", " ", "own"] },
    ["p::ONE", "p::own", GIFT],
  ],
])("a connection offers: %s", (_, stored, keys) => {
  const choices = connectedModelChoices([connection(stored), connection(stored)], catalog);
  expect(choices.map(({ key }) => key)).toEqual(keys);
});

test("a chat's own model stays in the list after its connection is gone", () => {
  const choices = connectedModelChoices([], catalog);
  const listed = chatModelChoices(choices, "p::one", { label: "Space default" });
  expect(listed.map(({ key, label }) => [key, label])).toEqual([
    ["", "Space default"],
    ["p::one", "one"],
    [GIFT, "Gift (Free)"],
  ]);
});

test("models stand under their vendors and providers, and what has none comes first", () => {
  const choices = [
    ...connectedModelChoices([connection({})], catalog),
    { key: "", label: "Usual" },
  ];
  const shown = (query: string) =>
    groupModelChoices(choices, query).map(({ heading, data }) => [
      heading,
      ...data.map(({ title }) => title),
    ]);
  expect(shown(" ")).toEqual([
    [undefined, "Usual"],
    ["Pine", "One"],
    ["Vendor (Pine)", "Two"],
    ["Free", "Gift"],
  ]);
  expect(shown(" PINE")).toEqual([
    ["Pine", "One"],
    ["Vendor (Pine)", "Two"],
  ]);
  expect(shown("nothing")).toEqual([]);
});
