/*
 * Checks how skill names in a message are found, expanded and renamed, and how two lists of skills
 * merge. Expansion cases share one skill list and compare the whole prompt, so blank lines,
 * trimming and letter case count too.
 */
import {
  expandSkillReferencesInPrompt,
  extractForcedSkillName,
  extractRoutineSkillMentions,
  renameRoutineSkillMentions,
} from "./skillReferences";
import { mergeBuiltinSkills } from "./skillsCatalog";

/**
 * `pdf` begins like `pdf tools`, so the longer name has to win. `C++ ($&)` holds characters with a
 * meaning in regular expressions and replacement strings.
 */
const skills = [
  { name: "pdf", content: "Read it.\n" },
  { name: "pdf tools", content: "Join them." },
  { name: "Daily Report", content: "Sum up." },
  { name: "C++ ($&)", content: "Compile." },
];

test.each([
  [
    "a forced skill with a question",
    "/PDF\nWhat is it?",
    "Use skill: pdf\n\nRead it.\n\nWhat is it?",
  ],
  ["a forced skill alone", " use  skill: pdf", "Use skill: pdf\n\nRead it."],
  ["a skill that the message carries already", "\n/pdf\nRead it.\nNow", "/pdf\nRead it.\nNow"],
  ["a path on the first line", "/etc/hosts\nshow it", "/etc/hosts\nshow it"],
  [
    "a mention in a routine",
    "Every morning @Daily Report and send it",
    "Use skill: Daily Report\n\nSum up.\n\nEvery morning and send it",
  ],
  ["the longer of two names", "use @pdf tools", "Use skill: pdf tools\n\nJoin them.\n\nuse"],
  ["full-width marks around a mention", "好，@pdf。", "Use skill: pdf\n\nRead it.\n\n好，。"],
  ["a name full of special characters", "@c++ ($&)", "Use skill: C++ ($&)\n\nCompile."],
  ["no mention inside a word", "me@pdf and @pdfx", "me@pdf and @pdfx"],
])("expands %s", (_, prompt, expanded) => {
  expect(expandSkillReferencesInPrompt(prompt, skills)).toBe(expanded);
});

// The length case has 81 letters where 80 are allowed; the slash alone leaves an empty name.
test.each([
  ["the composer's own actions", "/Chat Settings"],
  ["the composer's settings", "/Settings: General"],
  ["a first line that is too long", `/${"a".repeat(81)}`],
  ["a line feed with a carriage return", "/pdf\r\nGo"],
  ["a slash alone", "/ \nGo"],
])("%s forces no skill", (_, text) => {
  expect(extractForcedSkillName(text)).toBeUndefined();
});

test("mentions are guessed where no names are known", () => {
  const text = "ping @Alice then @Daily Report, @alice and @everyone; me@home @x!";
  expect(extractRoutineSkillMentions(text)).toEqual(["Alice", "Daily Report"]);
});

test("mentions follow a skill's new name", () => {
  const renames = new Map([["pdf", "pdf-2"]]);
  expect(renameRoutineSkillMentions("use @PDF. not @pdfx", renames)).toBe("use @pdf-2. not @pdfx");
});

// `Pdf ` and `pdf` count as one name. Empty names don't clash, so both of those stay.
test("of two skills with one name the second stays", () => {
  const [builtin, own] = [{ name: "Pdf " }, { name: "pdf" }];
  expect(mergeBuiltinSkills([builtin, { name: "" }], [own, { name: "" }])).toEqual([
    { name: "" },
    own,
    { name: "" },
  ]);
});
