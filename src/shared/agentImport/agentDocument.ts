/**
 * An agent written down as one Markdown document, by an assistant that has no files to give:
 * the user hands it the prompt, and brings back its answer.
 */
import { BOT_NAME_MAX_LENGTH } from "@/contract/bots/botValues";
import { buildSkillMd } from "../skills/skillMd";
import { truncatePlainText } from "../text/textCut";
import {
  type DocumentSections,
  documentSections,
  type Section,
  topicsOf,
} from "./documentSections";
import { freeName } from "./freeNames";
import { instructionItem, type MemoryItem, memoryItem, type ParsedAgent, skillItem } from "./items";

const SLUG_MAX_LENGTH = 60;
/**
 * Matches a label such as "**Description**: ", with or without the emphasis.
 */
const DESCRIPTION_LABEL = /^\s*[*_]*description[*_]*\s*:\s*/i;

/**
 * The parser looks for the layout that is asked for here, so the two have to change together. The
 * prompt shows the headings itself and therefore passes isAgentDocument too.
 */
export const AGENT_IMPORT_PROMPT = `I am moving you to a new assistant app. Write down everything that the new app needs to carry on where you left off, as one Markdown document in exactly the layout below.

# Name

Your name, on one line.

# Instructions

How you work: your role, personality, tone, rules, and standing instructions. Write them as instructions to yourself.

# Memory

Everything you know or remember about me and my work: facts, preferences, people, projects, and ongoing tasks. Start each topic with a "## " heading.

# Skills

Your repeatable procedures. For each one, write a "## skill-name" heading (lowercase words joined with hyphens), then one line that says when to use it, then the steps.

Rules:

- Use only these four "# " headings, in this order. Leave a section empty when there is nothing for it.
- Be complete and specific. Keep details rather than summarising them.
- Never include passwords, API keys, tokens, or other secrets.
- Reply with the whole document in one code block fenced by four backticks, the opening fence followed by the word markdown, or as a downloadable .md file.
`;

/**
 * A name alone isn't enough. Any of the other three sections is, even an empty one, because the
 * section counts and not its text.
 */
export function isAgentDocument(text: string): boolean {
  const { instructions, memory, skills } = documentSections(text);
  return Boolean(instructions || memory || skills);
}

export function parseAgentDocument(text: string): ParsedAgent {
  const sections = documentSections(text);
  // Only the first line is the name: "Ada" over "the second" gives "Ada". Without a name section
  // this is an empty string.
  const name = joined(sections.name?.lines).split("\n", 1)[0] ?? "";
  return {
    suggestedName: truncatePlainText(name.trim(), BOT_NAME_MAX_LENGTH),
    suggestedDescription: "",
    instructions: instructionsOf(sections),
    memory: memoryOf(sections.memory),
    ...skillsOf(sections.skills),
  };
}

function instructionsOf({ instructions }: DocumentSections): ParsedAgent["instructions"] {
  const content = joined(instructions?.lines);
  // joined has trimmed the text, so one line break is put back. A heading without text gives no
  // item.
  return instructions && content
    ? [instructionItem(instructions.heading, `${content}\n`, { role: "working" })]
    : [];
}

function memoryOf(section: Section | undefined): MemoryItem[] {
  // Shared by all topics, so that a second "Work" becomes work-2.md and doesn't collide with
  // work.md.
  const taken = new Set<string>();
  return topicsOf(section).flatMap(({ heading, lines }) => {
    const content = joined(lines);
    if (!content) return [];
    // Text that stands before the first topic has no heading to be named after.
    if (heading === undefined) {
      const path = freeName("MEMORY.md", taken, ".md");
      return [memoryItem(path, path, path, `${content}\n`)];
    }
    const path = freeName(`${slug(heading)}.md`, taken, ".md");
    // The path loses the heading's capitals and punctuation, so the heading is also kept in the
    // content.
    return [memoryItem(path, heading, path, `# ${heading}\n\n${content}\n`)];
  });
}

function skillsOf(section: Section | undefined): Pick<ParsedAgent, "skills" | "skipped"> {
  const result: Pick<ParsedAgent, "skills" | "skipped"> = { skills: [], skipped: [] };
  const slugs = new Set<string>();
  for (const { heading, lines } of topicsOf(section)) {
    if (section === undefined || heading === undefined) continue;
    const content = writtenSkill(heading, lines);
    // freeName runs only when there is content, so a topic for which no text could be built uses
    // up no name.
    const item = content && skillItem(`skills:${freeName(slug(heading), slugs)}`, `${content}\n`);
    if (item) result.skills.push(item);
    else result.skipped.push({ path: `${section.heading}/${heading}`, reason: "invalid_skill" });
  }
  return result;
}

/** Nothing when the topic makes no skill, for instance because it says nothing. */
function writtenSkill(name: string, lines: readonly string[]): string | undefined {
  // The first line that isn't blank becomes the description, and all after it the body, which
  // matches the order that the prompt asks for.
  const [description = "", ...steps] = joined(lines).split("\n");
  try {
    return buildSkillMd({
      name,
      description: description.replace(DESCRIPTION_LABEL, ""),
      body: joined(steps),
    });
  } catch {
    return undefined;
  }
}

function slug(title: string): string {
  // A whole run of other characters becomes one hyphen, so at most one is left to cut at each end:
  // "Q3: Plans!" gives "q3-plans-" and then "q3-plans". A title like "?!" leaves nothing and
  // becomes "note".
  const words = title.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, "-");
  return truncatePlainText(words.replace(/^-|-$/g, ""), SLUG_MAX_LENGTH) || "note";
}

const joined = (lines: readonly string[] = []) => lines.join("\n").trim();
