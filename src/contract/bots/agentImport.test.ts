/*
 * Checks what an agent import lets in: paths, whole uploads, the user's selection, and the reason
 * read from a failed call. Uploads are made up by small helpers, so that their size and number can
 * sit exactly on a limit or just past it.
 */
import {
  AgentImportFilesSchema,
  AgentImportSelectionSchema,
  agentImportErrorReason,
  isAgentImportPath,
} from "./agentImport";

test("only Markdown and known settings files inside the folder are imported", () => {
  const imported = [
    "SOUL.md",
    "notes/deep/A.MD",
    ".env",
    "cron/jobs.json",
    "home/cron/jobs.json",
    "home/skills/.bundled_manifest",
  ];
  // Settings names are matched by case and at most one folder deep, which refuses the first two.
  // Several others end in .md and fail only for their path, such as an empty segment, a backslash
  // or a drive letter.
  const refused = [
    "a/b/openclaw.json",
    "OPENCLAW.json",
    "data.json",
    "notes.txt",
    "/etc/A.md",
    "a//b.md",
    "../.env",
    "a/./b.md",
    "a\\b.md",
    "a\0.md",
    "C:a.md",
  ];
  // Filtering both lists together catches a refused path that gets in as well as an imported one
  // that is lost.
  expect([...imported, ...refused].filter(isAgentImportPath)).toEqual(imported);
});

const file = (path: string, length = 1) => ({ path, content: "a".repeat(length) });
/**
 * Names count up from 0.md, so paths are distinct until a row adds "0.md" again.
 */
const files = (count: number, length?: number) =>
  Array.from({ length: count }, (_, at) => file(`${at}.md`, length));
const tooLarge = "The files are too large to import.";
const twice = "Each file can be sent once.";

// 40 files of 100,000 letters make exactly the 4,000,000 allowed, and one more letter breaks the
// limit. The total and the duplicates are separate rules, so one upload can report both.
test.each([
  ["as much text as is allowed", files(40, 100_000), undefined],
  ["one letter more", [...files(40, 100_000), file("more.md")], [tooLarge]],
  ["a file sent twice", [file("a.md"), file("a.md")], [twice]],
  ["both faults at once", [...files(41, 100_000), file("0.md")], [tooLarge, twice]],
  [
    "a path that leaves the folder",
    [file("../a.md")],
    ["Only relative Markdown and agent settings files can be imported."],
  ],
])("reads %s", (_, upload, messages) => {
  const { error } = AgentImportFilesSchema.safeParse(upload);
  // An accepted upload has no error, so the chain gives undefined, not an empty list.
  expect(error?.issues.map((issue) => issue.message)).toEqual(messages);
});

test("refuses too many files, and files that say more than they should", () => {
  expect(AgentImportFilesSchema.safeParse(files(501)).success).toBe(false);
  expect(AgentImportFilesSchema.safeParse([{ ...file("a.md"), size: 1 }]).success).toBe(false);
});

test("a selection brings no model unless it says so", () => {
  const selection = { instructions: ["i"], memory: [{ id: "m", destination: "bot" }], skills: [] };
  expect(AgentImportSelectionSchema.parse(selection).model).toBe(false);
  // "user" is a scope of memory elsewhere in the contract, but an import can only send memory to
  // "bot" or "space".
  const elsewhere = { ...selection, memory: [{ id: "m", destination: "user" }] };
  expect(AgentImportSelectionSchema.safeParse(elsewhere).success).toBe(false);
});

/**
 * Puts the details under `data` on an Error, where `agentImportErrorReason` looks for them.
 */
const failure = (data: unknown) => Object.assign(new Error("Refused"), { data });

test.each([
  ["a known reason", failure({ reason: "name_just_taken", name: "Ada" }), "name_just_taken"],
  ["an unknown reason", failure({ reason: "NAME_JUST_TAKEN" }), undefined],
  ["no details", new Error("Refused"), undefined],
  ["a text", "name_just_taken", undefined],
  ["nothing", null, undefined],
])("finds why an import failed in %s", (_, error, reason) => {
  expect(agentImportErrorReason(error)).toBe(reason);
});
