import { AccountExportRecordSchema, accountExportPaths, artifactFileName } from "./export";

test.each([
  ["folders", "a/b\\c.txt", "c.txt"],
  ["a way out of the folder", "../..", "file"],
  ["dots and blanks alone", " . .", "file"],
  ["characters that nobody sees", "\u0000\u202egpj.exe", "gpj.exe"],
  ["reserved characters", 'a:b?"c"|d', "a_b__c__d"],
  ["a hidden file", ".env", ".env"],
  ["a long name with an extension", `${"a".repeat(300)}.pdf`, `${"a".repeat(196)}.pdf`],
  [
    "a long last part",
    `${"a".repeat(190)}.${"b".repeat(19)}`,
    `${"a".repeat(190)}.${"b".repeat(9)}`,
  ],
  ["characters of several bytes", "🙂".repeat(60), "🙂".repeat(50)],
  ["such characters before an extension", `${"é".repeat(200)}.md`, `${"é".repeat(98)}.md`],
])("a safe file name from %s", (_, name, safe) => {
  expect(artifactFileName(name)).toBe(safe);
});

test("an artifact lies in a folder of its own when its name is known", () => {
  expect(accountExportPaths.artifact("s", "a")).toBe("spaces/s/artifacts/a");
  expect(accountExportPaths.artifact("s", "a", "../x")).toBe("spaces/s/artifacts/a/x");
});

test("older records of threads lack what came later, but nothing else", () => {
  const thread = {
    type: "thread",
    id: "t",
    botId: null,
    groupId: "g",
    historyCompactedUpToSeq: null,
    historyCompactionSummary: null,
    createdAt: "2026-01-02T03:04:05Z",
  };
  expect(AccountExportRecordSchema.parse(thread)).toEqual(thread);
  const { botId: _, ...withoutBot } = thread;
  expect(AccountExportRecordSchema.safeParse(withoutBot).success).toBe(false);
});
