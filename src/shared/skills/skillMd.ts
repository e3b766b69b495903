/**
 * SKILL.md, the stored form of a skill: front matter with at least a name and a description,
 * then the steps in Markdown.
 */
import { type FrontMatter, formatYamlLine, parseSimpleYamlObject } from "./simpleYaml";

const NAME_MAX_LENGTH = 80;
const DESCRIPTION_MAX_LENGTH = 2000;
const NAME_TOO_LONG = `Skill name must be at most ${NAME_MAX_LENGTH} characters.`;
const DESCRIPTION_TOO_LONG = `Skill description must be at most ${DESCRIPTION_MAX_LENGTH} characters.`;

export interface ParsedSkill {
  name: string;
  description: string;
  body: string;
  /** Every key as it stands in the text, `name` and `description` too. */
  frontmatter: FrontMatter;
}

export interface SkillFields {
  name: string;
  description: string;
  body: string;
  frontmatter?: FrontMatter;
}

export function parseSkillMd(text: string): ParsedSkill | { error: string } {
  const parts = splitFrontMatter(text);
  if (!parts) return { error: "SKILL.md must start with YAML frontmatter (--- ... ---)." };
  let frontmatter: FrontMatter;
  try {
    frontmatter = parseSimpleYamlObject(parts.frontMatter);
  } catch (error) {
    const message = error instanceof Error ? error.message : "";
    return { error: message || "Invalid SKILL.md frontmatter." };
  }
  const name = textOf(frontmatter, "name");
  const description = textOf(frontmatter, "description");
  if (!name) return { error: "SKILL.md frontmatter requires name." };
  if (!description) return { error: "SKILL.md frontmatter requires description." };
  const error = tooLong(name, description);
  return error ? { error } : { name, description, body: parts.body, frontmatter };
}

/** Throws an error with a sentence for the user when a field is empty or too long. */
export function buildSkillMd(skill: SkillFields): string {
  const name = skill.name.trim();
  const description = skill.description.trim();
  if (!name) throw new Error("Skill name is required.");
  if (!description) throw new Error("Skill description is required.");
  const error = tooLong(name, description);
  if (error) throw new Error(error);

  const others = [...(skill.frontmatter ?? [])]
    .filter(([key]) => key !== "name" && key !== "description")
    .sort(([a], [b]) => a.localeCompare(b));
  const lines = [
    formatYamlLine("name", name),
    formatYamlLine("description", description),
    ...others.map(([key, value]) => formatYamlLine(key, value)),
  ];
  const body = skill.body.replace(/^\r?\n/, "");
  return `---\n${lines.join("\n")}\n---\n${body.startsWith("\n") ? "" : "\n"}${body}`;
}

function splitFrontMatter(text: string): { frontMatter: string; body: string } | undefined {
  const opening = /^\uFEFF?---\r?\n/.exec(text)?.[0];
  if (!opening) return undefined;
  const end = text.indexOf("\n---", opening.length);
  if (end === -1) return undefined;
  // After the closing dashes' own line end, one blank line belongs to neither part.
  const body = text.slice(end + "\n---".length).replace(/^\r?\n(\r?\n)?/, "");
  return { frontMatter: text.slice(opening.length, end).replace(/\r$/, ""), body };
}

function textOf(frontmatter: FrontMatter, key: string): string {
  const value = frontmatter.get(key);
  return value === undefined || typeof value === "object" ? "" : String(value).trim();
}

function tooLong(name: string, description: string): string | undefined {
  if (name.length > NAME_MAX_LENGTH) return NAME_TOO_LONG;
  return description.length > DESCRIPTION_MAX_LENGTH ? DESCRIPTION_TOO_LONG : undefined;
}
