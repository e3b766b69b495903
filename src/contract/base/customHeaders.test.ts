/*
 * Holds two implementations of the same header rules against each other: the zod schemas, and the
 * functions that work without a schema. Each sample goes through both, so a rule changed on one
 * side only makes a case here fail. Headers for a model and for a server share most rules, and the
 * server's list of refused names is longer.
 */
import {
  ModelHeaderRowsSchema,
  ModelHeadersSchema,
  parseModelHeaders,
  ServerHeadersSchema,
} from "./customHeaderSchemas";
import {
  areModelHeaders,
  modelHeadersInput,
  parseServerHeaders,
  serverHeadersFromRows,
} from "./customHeaders";

const numbered = (count: number) =>
  Object.fromEntries(Array.from({ length: count }, (_, at) => [`X-${at}`, "v"]));

// Names are trimmed but values are not: "abc " keeps its last blank.
test.each([
  ["blanks around a name are dropped", { " X-Team\t": "abc " }, { "X-Team": "abc " }],
  ["eight headers", numbered(8), numbered(8)],
  ["none", {}, {}],
  ["the longest value", { a: "v".repeat(1024) }, { a: "v".repeat(1024) }],
])("accepted: %s", (_, headers, parsed) => {
  expect(parseModelHeaders(headers)).toEqual(parsed);
  expect(ServerHeadersSchema.parse(headers)).toEqual(parsed);
  expect(parseServerHeaders(headers)).toEqual(parsed);
});

// " x-a " and "X-A" are two keys of the object, yet become the same header once trimmed and
// compared without case.
test.each([
  ["nine headers", numbered(9)],
  ["names that differ only in case and blanks", { "X-A": "1", " x-a ": "2" }],
  ["credentials", { AUTHORIZATION: "Bearer x" }],
  ["what only a browser may say", { "Sec-Fetch-Mode": "cors" }],
  ["a blank inside a name", { "X A": "1" }],
  ["a colon in a name", { "X:A": "1" }],
  ["a foreign letter", { "X-É": "1" }],
  ["a name too long", { ["a".repeat(257)]: "1" }],
  ["an empty value", { a: "" }],
  ["a second line smuggled into a value", { a: "1\r\nCookie: x" }],
])("refused: %s", (_, headers) => {
  // The same headers as a list of rows, the form in which a person types them.
  const rows = Object.entries(headers).map(([name, value]) => ({ name, value }));
  expect(ModelHeaderRowsSchema.safeParse(rows).success).toBe(false);
  expect(areModelHeaders(rows)).toBe(false);
  expect(() => parseModelHeaders(headers)).toThrow("Invalid custom headers");
  // The function without a schema answers null where parseModelHeaders throws.
  expect(parseServerHeaders(headers)).toBeNull();
});

test("what proxies and this app say themselves is refused for servers only", () => {
  for (const name of ["Origin", "X-Forwarded-For", "X-Tuvi-Build"]) {
    expect(parseModelHeaders({ [name]: "1" })).toEqual({ [name]: "1" });
    expect(ServerHeadersSchema.safeParse({ [name]: "1" }).success).toBe(false);
    expect(parseServerHeaders({ [name]: "1" })).toBeNull();
  }
});

test("a reserved name is refused in words that a person can be shown", () => {
  const { error } = ModelHeadersSchema.safeParse({ Host: "a" });
  // The message is the shared one, not zod's own, and it appears once because Host breaks a single
  // rule.
  expect(error?.issues.map((issue) => issue.message)).toEqual(["Invalid custom headers"]);
});

test("rows become a map, and rows never filled in are left out", () => {
  // A name of blanks alone counts as not filled in, provided that the value is empty too.
  const blank = { name: " ", value: "" };
  expect(serverHeadersFromRows([blank, { name: " X-Team ", value: "a" }])).toEqual({
    "X-Team": "a",
  });
  expect(serverHeadersFromRows([blank])).toEqual({});
  expect(modelHeadersInput(null)).toBeUndefined();
  // A row with only one side filled in is an error; dropping it silently would lose what was
  // typed.
  for (const half of [
    { name: "X-Team", value: "" },
    { name: "", value: "a" },
  ]) {
    expect(() => serverHeadersFromRows([half])).toThrow("Invalid custom headers");
  }
});
