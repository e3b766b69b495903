/** Reads the home of an OpenClaw agent. */
import {
  byPath,
  fileMap,
  type HomeFile,
  instructionItem,
  memoryItem,
  type ParsedAgent,
  type SkillSideFiles,
  type SkippedEntry,
  skillItems,
} from "./items";
import { parseOpenClawIdentity } from "./openClawIdentity";
import { isOpenClawDefault } from "./stockTemplates";

export const OPENCLAW_INSTRUCTION_FILES = [
  { file: "SOUL.md", role: "persona" },
  { file: "AGENTS.md", role: "working" },
] as const;
export const OPENCLAW_MEMORY_FILES = ["MEMORY.md", "USER.md"];
/** Files that drive the other program, and mean nothing here. */
export const OPENCLAW_RUNTIME_FILES = ["TOOLS.md", "HEARTBEAT.md", "BOOTSTRAP.md", "BOOT.md"];

/**
 * "First run" and "session startup" must be the whole heading, while more words may follow
 * "heartbeat".
 */
const RUNTIME_HEADING = /^(?:(?:first run|session startup)$|heartbeats?\b)/i;
/**
 * `matchAll` throws without the `g` flag; it works on a copy, so no position is carried from line
 * to line.
 */
const RUNTIME_FILE = /\b(?:BOOTSTRAP|HEARTBEAT|BOOT|memory\/YYYY-MM-DD)\.md\b/g;

/**
 * Takes files directly in "memory/"; deeper ones don't match.
 */
export const isOpenClawDailyMemory = (path: string): boolean => /^memory\/[^/]+\.md$/.test(path);

/** What the instructions say of the other program's own workings, each thing once. */
export function openClawRuntimeMentions(text: string): string[] {
  // A set drops repeats and keeps the order of first appearance, with a line's heading before the
  // files it names.
  const mentions = new Set<string>();
  for (const line of text.split(/\r\n?|\n/)) {
    const heading = runtimeHeading(line.trim());
    if (heading) mentions.add(heading);
    for (const [file] of line.matchAll(RUNTIME_FILE)) mentions.add(file);
  }
  return [...mentions];
}

export function parseOpenClaw(
  homeFiles: readonly HomeFile[],
  /** The folder that was taken as the agent's workspace. */
  root: string,
  sideFiles: SkillSideFiles = {},
): ParsedAgent {
  const files = fileMap(homeFiles);
  const { skills, skipped } = skillItems(files, sideFiles);
  const identityText = files.get("IDENTITY.md");
  const identity = parseOpenClawIdentity(identityText ?? "");
  // The two fixed files come first, then the daily ones sorted, which puts names like
  // "2024-05-01.md" in order of date.
  const memoryPaths = [
    ...OPENCLAW_MEMORY_FILES,
    ...[...files.keys()].filter(isOpenClawDailyMemory).sort(),
  ];

  // A name from the identity wins, then the part after "workspace-" in the folder, then the
  // program's name.
  return {
    suggestedName: identity.name ?? (/^workspace-(.+)$/s.exec(root)?.[1] || "OpenClaw"),
    suggestedDescription: identity.description ?? "",
    instructions: OPENCLAW_INSTRUCTION_FILES.flatMap(({ file, role }) => {
      const content = files.get(file);
      if (!content?.trim()) return [];
      const stock = isOpenClawDefault(file, content);
      // Mentions are looked for just in working instructions that the user has changed; a stock
      // text or a persona gets an empty list.
      const mentions = role === "working" && !stock ? openClawRuntimeMentions(content) : [];
      return [instructionItem(file, content, { role, stock, mentions })];
    }),
    memory: memoryPaths.flatMap((path) => {
      const content = files.get(path);
      if (!content?.trim()) return [];
      return [
        { ...memoryItem(path, path, path, content), stock: isOpenClawDefault(path, content) },
      ];
    }),
    skills,
    skipped: [
      ...skipped,
      ...OPENCLAW_RUNTIME_FILES.filter((path) => files.has(path)).map(leftToRuntime),
      ...(isOpenClawDefault("IDENTITY.md", identityText ?? "")
        ? [{ path: "IDENTITY.md", reason: "default" as const }]
        : []),
      ...identity.unused.map((label) => leftToRuntime(`IDENTITY.md: ${label}`)),
    ].sort(byPath),
  };
}

/**
 * Used by parseOpenClaw above its definition, which works because that function runs after the
 * module has loaded.
 */
const leftToRuntime = (path: string): SkippedEntry => ({ path, reason: "runtime" });

/** An emoji may stand before the words. */
function runtimeHeading(line: string): string | undefined {
  // For "## 💓 Heartbeats" `start` is "## 💓 " and `gap` is " 💓 ", since an emoji consists of
  // non-word characters. A line that is no heading leaves both empty.
  const [start = "", gap = ""] = /^#{1,6}(\W*)/.exec(line) ?? [];
  // White space is needed on both sides of whatever stands before the words, so "##Heartbeats" and
  // "## **Heartbeats**" are refused.
  if (!/^\s/.test(gap) || !/\s/.test(gap.slice(-1))) return undefined;
  // The test ignores the emoji, but the returned heading keeps it: "💓 Heartbeats".
  return RUNTIME_HEADING.test(line.slice(start.length)) ? line.replace(/^#+\s*/, "") : undefined;
}
