/*
 * Feeds bot, secret and tool schemas from two tables, one of accepted inputs and one of refused
 * ones, then checks the lenient reader of stored tool lists. Accepted rows look at the parsed
 * output, so they also cover trimming, defaults and the removal of duplicates.
 */
import type { ZodType } from "zod";
import { AgentSecretInputSchema, CreateBotInput, ReorderBotsInput, UpdateBotInput } from "./bots";
import { DisabledBuiltinToolsSchema, disabledBuiltinToolSet } from "./builtinTools";

const bot = { name: "Ada" };
const secret = (name: string, value = "x") => ({ name, value });
/**
 * Repeats one valid name, so that only the length of the list can be at fault. There are 82
 * built-in tools, which makes 83 the smallest count refused.
 */
const tools = (count: number) => Array<string>(count).fill("shell");

// toMatchObject compares just the members named in the last column; other members and defaults in
// the output are ignored.
test.each<[string, ZodType, unknown, object]>([
  ["a name loses its blanks", CreateBotInput, { name: "  Ada " }, bot],
  [
    "instructions keep theirs",
    CreateBotInput,
    { ...bot, instructions: " a " },
    { instructions: " a " },
  ],
  ["a new bot shares the team's computer", CreateBotInput, bot, { computerMode: "team" }],
  ["an emptied description", UpdateBotInput, { botId: "b", description: " " }, { description: "" }],
  [
    "the way back to the default model",
    UpdateBotInput,
    { botId: "b", modelProvider: null, modelId: null },
    { modelProvider: null, modelId: null },
  ],
  ["a secret's name in blanks", AgentSecretInputSchema, secret(" KEY "), { name: "KEY" }],
  [
    "a repeated tool",
    DisabledBuiltinToolsSchema,
    [" shell ", "web_fetch", "shell"],
    ["shell", "web_fetch"],
  ],
])("accepts %s", (_, schema, input, part) => {
  expect(schema.parse(input)).toMatchObject(part);
});

/**
 * Expected when the halves differ in kind: "p" beside a missing id is "set" against undefined, and
 * null beside "m" is null against "set".
 */
const modelPair = {
  path: ["modelId"],
  message: "Model provider and model id must both be set or both cleared",
};

// The id with a capital has the right 25 characters, so its case alone breaks the pattern. "
// Shell" is trimmed before the lookup, which is why the message shows no blank.
test.each<[string, ZodType, unknown, object]>([
  ["a name of blanks", CreateBotInput, { name: "  " }, { path: ["name"] }],
  ["an id with capitals", CreateBotInput, { ...bot, id: `cA${"a".repeat(23)}` }, { path: ["id"] }],
  ["a provider without a model", UpdateBotInput, { botId: "b", modelProvider: "p" }, modelPair],
  [
    "half a model choice",
    UpdateBotInput,
    { botId: "b", modelProvider: null, modelId: "m" },
    modelPair,
  ],
  ["no order", ReorderBotsInput, { botIds: [] }, { path: ["botIds"] }],
  [
    "a repeated bot",
    ReorderBotsInput,
    { botIds: ["a", "a"] },
    { path: ["botIds"], message: "botIds must be distinct" },
  ],
  ["a secret's name in small letters", AgentSecretInputSchema, secret("key"), { path: ["name"] }],
  [
    "a secret's name of 65 letters",
    AgentSecretInputSchema,
    secret("K".repeat(65)),
    { path: ["name"] },
  ],
  ["an empty secret", AgentSecretInputSchema, secret("KEY", ""), { path: ["value"] }],
  ["more tools than there are", DisabledBuiltinToolsSchema, tools(83), { path: [] }],
  [
    "an unknown tool",
    DisabledBuiltinToolsSchema,
    ["shell", " Shell"],
    { path: [1], message: "Unknown built-in tool: Shell" },
  ],
])("refuses %s", (_, schema, input, issue) => {
  // The expected array holds one element, so a row also fails if its input raises a second issue.
  expect(schema.safeParse(input).error?.issues).toEqual([expect.objectContaining(issue)]);
});

test("a stored list of switched-off tools may name some that are gone", () => {
  expect(disabledBuiltinToolSet(["web_search", " web_fetch ", "telegraph"])).toEqual(
    new Set(["web_search", "web_fetch"]),
  );
  expect(disabledBuiltinToolSet(null)).toEqual(new Set());
});
