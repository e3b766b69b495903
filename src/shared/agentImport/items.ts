/** What an import found, as items of its plan: instructions, memories and skills. */
import type { AgentImportNeed, AgentImportPlan } from "@/contract/bots/agentImport";
import { parseSkillMd } from "../skills/skillMd";
import { readRequirements } from "./requirements";

export type InstructionItem = AgentImportPlan["instructions"][number];
export type MemoryItem = AgentImportPlan["memory"][number];
export type SkillItem = AgentImportPlan["skills"][number];
export type SkippedEntry = AgentImportPlan["skipped"][number];

/** What each kind of source is read into. */
export type ParsedAgent = Pick<
  AgentImportPlan,
  "suggestedName" | "suggestedDescription" | "instructions" | "memory" | "skills" | "skipped"
>;

export interface HomeFile {
  /** Relative to the agent's home. */
  path: string;
  content: string;
}

/** By the path of a SKILL.md: the other files in its folder. */
export type SkillSideFiles = Readonly<Record<string, readonly string[]>>;

/**
 * Counted in UTF-16 units on the text as it came, front matter included.
 */
const SKILL_MAX_LENGTH = 100_000;
/**
 * One to four folders may stand between "skills/" and the file, and the case of "SKILL.md"
 * matters.
 */
const SKILL_PATH = /^(?:\.agents\/)?skills\/(?:[^/]+\/){1,4}SKILL\.md$/;
const PRIVATE_FOLDERS = ["sessions", "logs", "cron", "credentials"];

/**
 * The folder name must start a line or follow a space, bracket, quote, backtick or slash, so
 * "scripts/a.sh" matches and "myscripts/a.sh" doesn't.
 */
const SIDE_FILE = /\{baseDir\}|(?:^|[\s(`'"/])(?:scripts|references|templates|assets)\//m;
const FENCE = /^(?:`{3,}|~{3,})/;
/**
 * The word boundary at the end keeps longer tags out: "json" doesn't pass as "js".
 */
const CODE_TAG =
  /^(?:bash|sh|shell|zsh|fish|console|powershell|pwsh|ps1|cmd|bat|python3?|py|javascript|js|node|typescript|ts|ruby|rb|perl|php|applescript|osascript|lua|go|rust)\b/i;

export const isSkillPath = (path: string): boolean => SKILL_PATH.test(path);

export const isPrivatePath = (path: string): boolean =>
  PRIVATE_FOLDERS.some((folder) => path.startsWith(`${folder}/`));

/**
 * Both home parsers start here, so private files are gone before anything is read from them. If a
 * path comes twice, the later content wins.
 */
export function fileMap(files: readonly HomeFile[]): Map<string, string> {
  const open = files.filter(({ path }) => !isPrivatePath(path));
  return new Map(open.map(({ path, content }) => [path, content]));
}

/**
 * Compares code units rather than by locale, so the order is the same on every machine.
 */
export function byPath(a: { path: string }, b: { path: string }): number {
  return a.path < b.path ? -1 : Number(a.path > b.path);
}

export function instructionItem(
  title: string,
  content: string,
  more: Pick<InstructionItem, "role"> & Partial<InstructionItem>,
): InstructionItem {
  // `more` comes last so that a caller can override the defaults for `stock` and `mentions`.
  return { id: `instructions:${title}`, title, content, stock: false, mentions: [], ...more };
}

export function memoryItem(key: string, title: string, path: string, content: string): MemoryItem {
  // `spacePath` starts equal to `path`; resolveAgentImportNames later changes `spacePath` alone
  // and keeps `path` as the name to start from.
  return { id: `memory:${key}`, title, path, spacePath: path, content, stock: false };
}

/** Nothing when the text is no skill. */
export function skillItem(
  id: string,
  content: string,
  sideFiles: readonly string[] = [],
): SkillItem | undefined {
  // A normalized copy for the readers below, which split at "\n"; the item itself carries
  // `content` unchanged.
  const text = content.replace(/^\uFEFF/, "").replace(/\r\n?/g, "\n");
  const skill = parseSkillMd(text);
  if ("error" in skill || content.length > SKILL_MAX_LENGTH) return undefined;
  const { name, description, body } = skill;

  const requirements = readRequirements(text);
  const needsSetup = requirements.names.length > 0 || requirements.otherPlatform;
  const needsFiles = SIDE_FILE.test(body);
  // Scripts in the folder count once the body points to any of the side folders, even if it
  // doesn't name the script.
  const runsCode =
    holdsCode(body) || (needsFiles && sideFiles.some((path) => path.startsWith("scripts/")));
  const warnings: SkillItem["warnings"] = [];
  if (needsSetup) warnings.push("needs_setup");
  if (needsFiles) warnings.push("bundled_files");
  if (runsCode) warnings.push("runs_code");

  // Another platform gives the "needs_setup" warning but no entry here, because skillStatus
  // handles it on its own.
  const needs: AgentImportNeed[] = [];
  if (requirements.names.length > 0) needs.push({ kind: "requires", names: requirements.names });
  if (needsFiles) needs.push({ kind: "bundled_files" });
  const status = skillStatus(requirements.otherPlatform, needs, runsCode);
  return { id, title: name, name, description, content, warnings, status };
}

export function skillItems(
  files: ReadonlyMap<string, string>,
  sideFiles: SkillSideFiles = {},
): { skills: SkillItem[]; skipped: SkippedEntry[] } {
  const skills: SkillItem[] = [];
  const skipped: SkippedEntry[] = [];
  // Sorting makes the result independent of upload order, and also decides who keeps a name:
  // freeName later serves the skills in this order.
  for (const path of [...files.keys()].filter(isSkillPath).sort()) {
    // parseHermes cuts this prefix off the id to get the path back.
    const item = skillItem(`skills:${path}`, files.get(path) ?? "", sideFiles[path]);
    if (item) skills.push(item);
    else skipped.push({ path, reason: "invalid_skill" });
  }
  return { skills, skipped };
}

/**
 * The first obstacle wins: platform, then needs, then code. A skill that points to "scripts/" and
 * runs code is therefore "needs_setup", and the code shows only in its warnings.
 */
function skillStatus(
  otherPlatform: boolean,
  needs: AgentImportNeed[],
  runsCode: boolean,
): SkillItem["status"] {
  if (otherPlatform) return { kind: "unsupported", reason: "other_platform" };
  if (needs.length > 0) return { kind: "needs_setup", needs };
  return runsCode ? { kind: "needs_review", reason: "runs_code" } : { kind: "ready" };
}

/** A block of code in a language that can be run. Its tag may also stand below the fence. */
function holdsCode(text: string): boolean {
  let isAfterFence = false;
  for (const line of text.split("\n")) {
    const content = line.trimStart();
    // "#!" must stand in the first column, while fences and tags may be indented.
    if (line.startsWith("#!") || (isAfterFence && CODE_TAG.test(content))) return true;
    const fence = FENCE.exec(content)?.[0];
    if (fence) {
      const tag = content.slice(fence.length).trimStart();
      if (CODE_TAG.test(tag)) return true;
      // A fence with another tag, such as "json", clears the flag, so the line below it isn't
      // taken for a tag.
      isAfterFence = tag === "";
    } else if (content) {
      // Blank lines don't come here, so a tag may follow the fence after some empty lines.
      isAfterFence = false;
    }
  }
  return false;
}
