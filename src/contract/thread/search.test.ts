import { HistorySearchInputSchema, SearchHitSchema } from "./search";

test.each([
  ["a day is its midnight in UTC", "2025-02-03", "2025-02-03T00:00:00.000Z"],
  ["an offset is taken away", "2025-02-03T01:00:00+02:00", "2025-02-02T23:00:00.000Z"],
])("a boundary in time: %s", (_, before, moment) => {
  expect(HistorySearchInputSchema.parse({ query: "a", before }).before).toBe(moment);
});

test("phrases that differ in case count once, and the first one stays", () => {
  const { queries } = HistorySearchInputSchema.parse({
    queries: ["Invoice", "invoice ", "receipt"],
  });
  expect(queries).toEqual(["Invoice", "receipt"]);
});

const tooLong = Array.from({ length: 5 }, (_, at) => `${at}${"é".repeat(499)}`);

test.each([
  ["neither phrase nor phrases", {}, "Provide exactly one of query or queries"],
  ["both", { query: "a", queries: ["b"] }, "Provide exactly one of query or queries"],
  [
    "more bytes than the search takes",
    { queries: tooLong },
    "History queries must fit within 3000 UTF-8 bytes combined",
  ],
  ["a day that never was", { query: "a", after: "2025-02-30" }, "Invalid ISO date boundary"],
])("a history search is refused with %s", (_, input, message) => {
  const { error } = HistorySearchInputSchema.safeParse(input);
  expect(error?.issues.map((issue) => issue.message)).toEqual([message]);
});

test("a hit lies in one chat", () => {
  const hit = { kind: "message", title: "", snippet: "" };
  expect(SearchHitSchema.safeParse({ ...hit, botId: "b" }).success).toBe(true);
  for (const chats of [{}, { botId: "b", groupId: "g" }]) {
    expect(SearchHitSchema.safeParse({ ...hit, ...chats }).error?.issues).toMatchObject([
      { path: ["botId"], message: "Provide exactly one of botId or groupId" },
    ]);
  }
});
