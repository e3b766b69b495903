/*
 * Checks that skills and their front matter survive being written and read, and that unusable ones
 * are refused. Reading reports a refusal as an object with an error, while writing throws, so the
 * two are tested apart. The last two tables go straight to the YAML helpers: one gives text and
 * expects a value, the other writes a value, reads it and expects it back.
 */
import { type FrontMatterValue, formatYamlLine, parseSimpleYamlObject } from "./simpleYaml";
import { buildSkillMd, parseSkillMd } from "./skillMd";

/**
 * The colon and blank in the description make the writer use a block instead of a plain line.
 */
const skill = { name: "pdf", description: "Reads: forms", body: "Open it.\n" };

test("a skill is written and read back", () => {
  // The keys are out of order here; the text expected below has name and description first and the
  // rest sorted.
  const frontmatter = new Map<string, FrontMatterValue>([
    ["license", "MIT"],
    ["__proto__", "kept"],
    ["allowed", ["a", "b"]],
  ]);
  const text = buildSkillMd({ ...skill, frontmatter });
  expect(text).toBe(
    '---\nname: pdf\ndescription: |-\n  Reads: forms\n__proto__: kept\nallowed: ["a", "b"]\nlicense: MIT\n---\n\nOpen it.\n',
  );
  // A byte order mark and CRLF line ends are accepted, and the body keeps its CRLF.
  const parsed = parseSkillMd(`\uFEFF${text.replaceAll("\n", "\r\n")}`);
  expect(parsed).toMatchObject({ ...skill, body: "Open it.\r\n" });
  expect("frontmatter" in parsed && parsed.frontmatter.get("__proto__")).toBe("kept");
});

// Dashes alone don't count as front matter, but one empty line between them is enough to reach the
// check for a name.
test.each([
  ["no front matter", "# pdf", "SKILL.md must start with YAML frontmatter (--- ... ---)."],
  ["dashes alone", "---\n---\n", "SKILL.md must start with YAML frontmatter (--- ... ---)."],
  ["an empty front matter", "---\n\n---", "SKILL.md frontmatter requires name."],
  ["no description", "---\nname: a\n---", "SKILL.md frontmatter requires description."],
  [
    "a long name",
    `---\nname: ${"a".repeat(81)}\ndescription: b\n---`,
    "Skill name must be at most 80 characters.",
  ],
  ["no key", "---\nname\n---", "Invalid frontmatter line: name"],
  [
    "a block header with a blank after it",
    "---\nname: | \n  a\n---",
    "Unexpected indented frontmatter line without a key.",
  ],
])("refuses %s", (_, text, error) => {
  expect(parseSkillMd(text)).toEqual({ error });
});

test("refuses to write what could not be read", () => {
  expect(() => buildSkillMd({ ...skill, name: " " })).toThrow("Skill name is required.");
  expect(() => buildSkillMd({ ...skill, description: "a".repeat(2001) })).toThrow(
    "Skill description must be at most 2000 characters.",
  );
});

test.each<[string, string, FrontMatterValue]>([
  ["a number", "k: 007", 7],
  ["a quoted number", 'k: "007"', "007"],
  ["a quoted apostrophe", "k: 'it''s'", "it's"],
  ["a comment, which belongs to the value", "k: a # b", "a # b"],
  ["a list in brackets, split at every comma", 'k: [a, "b,c", 1]', ["a", '"b', 'c"', 1]],
  ["a list of lines", "k:\n  - a, b\n  - true\n", ["a, b", true]],
  [
    "a map of lines",
    "k:\n  a: 1\n  b: x\n\n# done",
    new Map<string, string | number>([
      ["a", 1],
      ["b", "x"],
    ]),
  ],
  ["a kept block", "k: |+\n  a\n    b\n\n", "a\n  b\n\n\n"],
  ["a folded block", "k: >\n  a\n  b\n\n  c", "a b\n\nc\n"],
])("reads %s", (_, text, value) => {
  expect(parseSimpleYamlObject(text).get("k")).toEqual(value);
});

// The indentation of "  a" would pass for the block's own and be lost, so that text comes back by
// way of quotes, like the one with a carriage return.
test.each<[string, FrontMatterValue]>([
  ["text that looks like a number", "007"],
  ["text of several lines", "a\nb: c\n\n\n"],
  ["an indented first line", "  a\n  b"],
  ["a carriage return", "a: b\r\nc"],
  ["a list with a comma in an item", ["a, b", "c"]],
  ["a map with a colon in an entry", new Map([["use", "when: asked"]])],
])("%s comes back as it was written", (_, value) => {
  expect(parseSimpleYamlObject(formatYamlLine("k", value)).get("k")).toEqual(value);
});
