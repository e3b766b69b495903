/*
 * Checks how a SKILL.md is found, judged and renamed. The path rules come first, then the warnings
 * and status that skillItem derives from front matter, body and neighbouring files, then what
 * skillItems skips. The last part covers freeName and renameSkillMd, and reads a renamed text back
 * with parseSkillMd to show that both agree on which name counts.
 */
import { parseSkillMd } from "../skills/skillMd";
import { freeName, renameSkillMd } from "./freeNames";
import { isPrivatePath, isSkillPath, skillItem, skillItems } from "./items";

const skillMd = (body: string, frontMatter = "") =>
  `---\nname: pdf\ndescription: Reads\n${frontMatter}---\n\n${body}`;

test("skills lie one to four folders deep, and some folders are private", () => {
  const paths = [
    "skills/pdf/SKILL.md",
    ".agents/skills/a/b/c/d/SKILL.md",
    "skills/SKILL.md",
    "skills/a/b/c/d/e/SKILL.md",
    "skills/x/skill.md",
  ];
  // The refused paths have no folder, five folders, and a file name in lower case.
  expect(paths.map(isSkillPath)).toEqual([true, true, false, false, false]);
  // A private folder counts at the start of the path and with its slash, so neither "logs" alone
  // nor "x/logs/a" matches.
  expect(["cron/jobs.json", "logs", "x/logs/a"].map(isPrivatePath)).toEqual([true, false, false]);
});

// Of the two system cases, "Linux" adds no obstacle while "darwin" alone makes the skill
// unsupported. The names are trimmed and merged across both forms, so "a" and " a " appear once.
test.each([
  ["plain steps", skillMd("Read it."), [], { kind: "ready" }],
  [
    "a file beside it",
    skillMd("Run scripts/setup.sh"),
    ["bundled_files"],
    { kind: "needs_setup", needs: [{ kind: "bundled_files" }] },
  ],
  [
    "code",
    skillMd("  ~~~~ BASH\nls\n~~~~"),
    ["runs_code"],
    { kind: "needs_review", reason: "runs_code" },
  ],
  [
    "needs in every form",
    skillMd(
      "Go",
      "metadata: {openclaw: {os: [Linux], requires: {bins: [a, {name: b}], env: {C: 1}}}}\nprerequisites:\n  commands: [' a ', d]\n",
    ).replaceAll("\n", "\r\n"),
    ["needs_setup"],
    { kind: "needs_setup", needs: [{ kind: "requires", names: ["a", "b", "C", "d"] }] },
  ],
  [
    "another system",
    skillMd("Go", 'metadata: {"openclaw": {"os": ["darwin"]}}\n'),
    ["needs_setup"],
    { kind: "unsupported", reason: "other_platform" },
  ],
  ["a front matter that only we can read", skillMd("Go", "x: a: b\n"), [], { kind: "ready" }],
])("a skill with %s", (_, content, warnings, status) => {
  // `content` is compared with the input as it was, so the case with `\r\n` shows that line ends
  // are normalized for reading but not in the item.
  expect(skillItem("id", content)).toMatchObject({ title: "pdf", content, warnings, status });
});

test("scripts in its folder run only when the skill speaks of them", () => {
  const warnings = (body: string) => skillItem("id", skillMd(body), ["scripts/a.sh"])?.warnings;
  // The body names "references/", not the script, yet that is enough for the script in the folder
  // to count.
  expect(warnings("See references/a")).toEqual(["bundled_files", "runs_code"]);
  expect(warnings("See a")).toEqual([]);
});

// The body alone has 100,000 characters, so the front matter takes it over the limit. "SOUL.md" is
// no skill path and lands in neither list.
test("what is no skill, or too long for one, is skipped", () => {
  const files = new Map([
    ["skills/b/SKILL.md", skillMd("a".repeat(100_000))],
    ["skills/a/SKILL.md", "no"],
    ["SOUL.md", ""],
  ]);
  expect(skillItems(files)).toEqual({
    skills: [],
    skipped: [
      { path: "skills/a/SKILL.md", reason: "invalid_skill" },
      { path: "skills/b/SKILL.md", reason: "invalid_skill" },
    ],
  });
});

test("sly skills are read at once", () => {
  const started = process.cpuUsage();
  // 19,000 lines of five characters stay just below the length limit, so skillItem doesn't give up
  // before it reads the requirements.
  for (let at = 0; at < 10; at++) skillItem("id", skillMd("Go", "a: b\n".repeat(19_000)));
  skillItem("id", skillMd("\n".repeat(99_000)));
  skillItem("id", skillMd("\u2028 ".repeat(49_000)));
  // `cpuUsage` counts microseconds, so this allows one second of the process's own user time;
  // waiting for other processes adds nothing.
  expect(process.cpuUsage(started).user / 1_000).toBeLessThan(1_000);
});

test("a free name keeps its ending and its length", () => {
  // The calls below share this set and add to it, so their order matters: "Notes-2.md" is taken
  // only because "NOTES.MD" became "NOTES-2.MD" before it.
  const taken = new Set(["report.md", "report-2.md", "notes.md", "a".repeat(79)]);
  expect(freeName("report.md", taken, ".md")).toBe("report-3.md");
  expect(freeName("NOTES.MD", taken, ".md")).toBe("NOTES-2.MD");
  // The suffix takes 2 of the 80 characters, which leaves 78 for the base.
  expect(freeName("a".repeat(79), taken)).toBe(`${"a".repeat(78)}-2`);
  expect(freeName("Notes-2.md", taken, ".md")).toBe("Notes-2-2.md");
});

test.each([
  [
    "the line that counts",
    "---\nname: a\nname: b\n---\nname: c",
    "pdf-2",
    "---\nname: a\nname: pdf-2\n---\nname: c",
  ],
  [
    "a line with a carriage return",
    "---\r\nname: a\r\n---\r\n",
    "pdf-2",
    "---\r\nname: pdf-2\r\n---\r\n",
  ],
  ["a name that reads as a truth", "---\nname: a\n---", "true", '---\nname: "true"\n---'],
  [
    "a name in a block",
    "---\r\nname: >-\r\n  a\r\n\r\n  b\r\nx: 1\r\n---",
    "c",
    "---\r\nname: c\r\nx: 1\r\n---",
  ],
  ["nothing without a name", "---\n name: a\n---\nname: b", "c", "---\n name: a\n---\nname: b"],
])("renames %s", (_, text, name, renamed) => {
  expect(renameSkillMd(text, name)).toBe(renamed);
});

test("a renamed skill is read under its new name", () => {
  // "$&" would put the matched text back in if the name went through a string replacement, and the
  // quotes and colon need escaping in YAML. The second "name" line is the one that must change.
  const renamed = renameSkillMd(skillMd("Go", "name: last\n"), '"$&": x');
  expect(parseSkillMd(renamed)).toMatchObject({ name: '"$&": x' });
});
