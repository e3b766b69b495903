/** Reads the home of a Hermes agent. */
import {
  byPath,
  fileMap,
  type HomeFile,
  instructionItem,
  type MemoryItem,
  memoryItem,
  type ParsedAgent,
  type SkillItem,
  type SkillSideFiles,
  skillItems,
} from "./items";
import { isHermesDefault } from "./stockTemplates";

export const HERMES_INSTRUCTION_FILES = [
  { file: "SOUL.md", role: "persona" },
  { file: "AGENTS.md", role: "working" },
  { file: "HERMES.md", role: "working" },
  { file: ".hermes.md", role: "working" },
] as const;

export const HERMES_MEMORY_FILES = [
  { homePath: "memories/MEMORY.md", spacePath: "MEMORY.md" },
  { homePath: "memories/USER.md", spacePath: "USER.md" },
];

/** Lists the skills that come with the program. */
export const BUNDLED_MANIFEST = "skills/.bundled_manifest";

/** In lower case. */
export function bundledSkillNames(manifest: string): Set<string> {
  // `split(":", 1)` keeps what stands before the first colon, and a line without one stays whole,
  // so the trim also takes off a trailing `\r`: "PDF:1\r" ends up as "pdf".
  const names = manifest.split("\n").map((line) => (line.split(":", 1)[0] ?? "").trim());
  // Blank lines must not leave "" in the set, because parseHermes falls back to looking up "" when
  // a path has no folder to compare.
  return new Set(names.filter((name) => name !== "").map((name) => name.toLowerCase()));
}

export function parseHermes(
  homeFiles: readonly HomeFile[],
  sideFiles: SkillSideFiles = {},
): ParsedAgent {
  const files = fileMap(homeFiles);
  // Without a manifest the set is empty, and no skill counts as bundled.
  const bundled = bundledSkillNames(files.get(BUNDLED_MANIFEST) ?? "");
  const { skills, skipped } = skillItems(files, sideFiles);
  // Either the title or the folder that holds the SKILL.md is enough, so
  // "skills/docs/pdf/SKILL.md" is matched through "pdf" even if its title was changed.
  const isBundled = (skill: SkillItem) =>
    bundled.has(skill.title.toLowerCase()) ||
    bundled.has(pathOf(skill).split("/").at(-2)?.toLowerCase() ?? "");

  return {
    suggestedName: "Hermes",
    suggestedDescription: "",
    instructions: HERMES_INSTRUCTION_FILES.flatMap(({ file, role }) => {
      const content = files.get(file);
      if (!content?.trim()) return [];
      const stock = role === "persona" && isHermesDefault(content);
      return [instructionItem(file, content, { role, stock })];
    }),
    memory: HERMES_MEMORY_FILES.flatMap(({ homePath, spacePath }): MemoryItem[] => {
      const entries = memoryEntries(files.get(homePath) ?? "");
      return entries ? [memoryItem(homePath, homePath, spacePath, entries)] : [];
    }),
    skills: skills.filter((skill) => !isBundled(skill)),
    skipped: [
      ...skipped,
      ...skills
        .filter(isBundled)
        .map((skill) => ({ path: pathOf(skill), reason: "builtin" as const })),
    ].sort(byPath),
  };
}

/**
 * Takes off the prefix that skillItems puts before the path, so the two must change together.
 */
const pathOf = (skill: SkillItem) => skill.id.slice("skills:".length);

/** Lines of a lone "§" stand between the entries. */
function memoryEntries(text: string): string {
  // Starts with one open entry, so that lines before the first "§" have a place to go.
  const entries: string[][] = [[]];
  for (const line of text.split(/\r\n?|\n/)) {
    if (line.trim() === "§") entries.push([]);
    else entries.at(-1)?.push(line);
  }
  // "§\n§" leaves three empty entries and gives "", which makes parseHermes drop the file;
  // "a\n§\n\n§\nc" gives "a\n\nc\n".
  const filled = entries.map((lines) => lines.join("\n").trim()).filter((entry) => entry !== "");
  return filled.length > 0 ? `${filled.join("\n\n")}\n` : "";
}
