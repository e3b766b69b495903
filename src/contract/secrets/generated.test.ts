import type { ZodType } from "zod";
import { GeneratedSecretRules, GenerateSecretInput } from "./generated";

const login = { name: "shop", type: "login", origin: "https://a.example", username: "ada" };
const kinds = { lowercase: false, uppercase: false, digits: false, symbols: false };

test("rules that say nothing allow everything", () => {
  expect(GeneratedSecretRules.parse({})).toEqual({
    length: 20,
    lowercase: true,
    uppercase: true,
    digits: true,
    symbols: true,
  });
});

test("the longest name whose password can also be a command variable", () => {
  const input = { ...login, name: "n".repeat(55), command: true };
  expect(GenerateSecretInput.safeParse(input).success).toBe(true);
});

test.each<[string, ZodType, object, string[]]>([
  ["no kind of character", GeneratedSecretRules, kinds, [": Allow at least one kind of character"]],
  [
    "a letter among the symbols",
    GeneratedSecretRules,
    { allowedSymbols: "!a" },
    ["allowedSymbols: Use only punctuation characters"],
  ],
  [
    "a login without site and name",
    GenerateSecretInput,
    { name: "shop", type: "login" },
    ["origin: A login needs its site", "username: A login needs a username"],
  ],
  [
    "a name too long for its command variable",
    GenerateSecretInput,
    { ...login, name: "n".repeat(56), command: true },
    ["name: Use a name of at most 55 characters to also save a command variable"],
  ],
  [
    "a command variable with the members of a login",
    GenerateSecretInput,
    { ...login, type: "command", command: false },
    [
      "command: Only a login can also be saved as a command variable",
      "type: A command variable has no site or username",
    ],
  ],
])("refuses %s", (_, schema, input, issues) => {
  const { error } = schema.safeParse(input);
  expect(error?.issues.map((issue) => `${issue.path}: ${issue.message}`)).toEqual(issues);
});
