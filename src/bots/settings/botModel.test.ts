import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import {
  botModelChanges,
  botThinkingLevels,
  chatModelPickerChoices,
  chosenModel,
} from "./botModel";

const catalog: ModelCatalogEntry[] = [
  { provider: "p", id: "one", label: "One", thinkingLevels: ["off", "low"], managed: true },
  { provider: "p", id: "two", label: "Two", managed: true },
];
const t = (text: string) => text;
const me = { defaultProvider: "p", defaultModel: "one" };
const records = { me, catalog, connections: [] as ModelCredential[] };

test("the default names its model, and a model that is gone stays the bot's", () => {
  const choices = chatModelPickerChoices(records, "p::old", t);
  expect(choices.map(({ key, label }) => [key, label])).toEqual([
    ["", "Space default (One)"],
    ["p::old", "old"],
    ["p::one", "One (p)"],
    ["p::two", "Two (p)"],
  ]);
  expect(choices[0]).toMatchObject({ title: "Space default", detail: "One" });
  expect(chatModelPickerChoices({ ...records, me: undefined }, "", t)[0]?.label).toBe(
    "Space default",
  );
});

test("a bot with the default thinks as the space's model can, and its connection knows best", () => {
  expect(botThinkingLevels(records, undefined)).toEqual(["low"]);
  expect(botThinkingLevels(records, { provider: "p", modelId: "two" })).toEqual([]);
  const own = { id: "c", provider: "p", modelId: "one", thinkingLevels: ["off", "high"] };
  const connections = [own as unknown as ModelCredential];
  expect(botThinkingLevels({ ...records, connections }, undefined)).toEqual(["high"]);
  const silent = [{ ...own, thinkingLevels: undefined } as unknown as ModelCredential];
  expect(botThinkingLevels({ ...records, connections: silent }, undefined)).toEqual(["low"]);
});

const stored = { modelProvider: "p", modelId: "ONE", thinkingLevel: "low" } as const;
const usual = { modelProvider: null, modelId: null, thinkingLevel: null };

test.each([
  ["nothing", usual, "", null, ["low"] as const, {}],
  ["another level", usual, "", "low" as const, ["low"] as const, { thinkingLevel: "low" }],
  ["the default again", stored, "", null, ["low"] as const, usual],
  [
    "a model that doesn't think",
    usual,
    "p::two",
    "low" as const,
    [],
    { modelProvider: "p", modelId: "two", thinkingLevel: null },
  ],
  [
    "the id by which the catalogue knows it",
    stored,
    "p::ONE",
    "low" as const,
    ["low"] as const,
    { modelProvider: "p", modelId: "one", thinkingLevel: "low" },
  ],
  [
    "a model, while nothing is known about it",
    usual,
    "p::two",
    null,
    undefined,
    { modelProvider: "p", modelId: "two" },
  ],
])("saving sends %s", (_, bot, key, level, levels, changes) => {
  expect(botModelChanges(bot, chosenModel(key, catalog), level, levels)).toEqual(changes);
});
