/** Finds an agent's home in a list of files, and in it the files that an import reads. */

import { prepareAgentImportFiles } from "./config/configFiles";
import { AGENT_IMPORT_CONFIG_FILES } from "./config/configNames";
import {
  BUNDLED_MANIFEST,
  bundledSkillNames,
  HERMES_INSTRUCTION_FILES,
  HERMES_MEMORY_FILES,
} from "./hermes";
import { type HomeFile, isPrivatePath, isSkillPath } from "./items";
import {
  isOpenClawDailyMemory,
  OPENCLAW_INSTRUCTION_FILES,
  OPENCLAW_MEMORY_FILES,
  OPENCLAW_RUNTIME_FILES,
} from "./openClaw";

export interface FolderChoice {
  /** The folder taken as the home, or as its workspace. Empty when the list is the home itself. */
  root: string;
  /** From the path in the list to the one in the agent's home. */
  files: Map<string, string>;
}

export interface PreparedFolder {
  source: "openclaw" | "hermes";
  root: string;
  /** Texts by their path in the agent's home. */
  files: Map<string, string>;
}

const KNOWN_FILES = new Set<string>([
  ...[...OPENCLAW_INSTRUCTION_FILES, ...HERMES_INSTRUCTION_FILES].map(({ file }) => file),
  "IDENTITY.md",
  ...OPENCLAW_MEMORY_FILES,
  ...OPENCLAW_RUNTIME_FILES,
  ...HERMES_MEMORY_FILES.map(({ homePath }) => homePath),
]);
const LAYOUT_FOLDERS = ["skills", "memory", "memories", ".agents"];
const WORKSPACE = /^workspace(?:-[^/]+)?(?=\/)/;
const HOME_MARKERS = ["openclaw.json", "SOUL.md", "IDENTITY.md", "HERMES.md", ".hermes.md"];
const HERMES_MARKERS = [
  "memories/MEMORY.md",
  "memories/USER.md",
  "HERMES.md",
  ".hermes.md",
  "config.yaml",
];

export const isConfigFile = (path: string): boolean => AGENT_IMPORT_CONFIG_FILES.includes(path);

/** By its path in the home. Skills that come with the other program can be left out. */
export function isAgentImportCandidate(path: string, bundledSkills?: ReadonlySet<string>): boolean {
  if (isConfigFile(path)) return true;
  if (isPrivatePath(path)) return false;
  if (isSkillPath(path)) return !bundledSkills?.has(path.split("/").at(-2)?.toLowerCase() ?? "");
  return KNOWN_FILES.has(path) || isOpenClawDailyMemory(path);
}

export function agentImportFolder(
  paths: readonly string[],
  { bundledSkills }: { bundledSkills?: ReadonlySet<string> } = {},
): FolderChoice {
  const wrapper = wrappingFolder(paths);
  const pairs = paths.map(
    (path) => [path, wrapper ? path.slice(wrapper.length + 1) : path] as const,
  );
  const isCandidate = (path: string) => isAgentImportCandidate(path, bundledSkills);

  const workspaces = workspaceFolders(pairs.map(([, home]) => home));
  const isHome = pairs.some(([, home]) => KNOWN_FILES.has(home) || home.startsWith("memories/"));
  if (isHome || workspaces.size === 0) {
    return { root: wrapper, files: new Map(pairs.filter(([, home]) => isCandidate(home))) };
  }

  const [first = ""] = workspaces;
  const root = workspaces.has("workspace") ? "workspace" : first;
  // Of several agents nobody can say which one is meant.
  if (root !== "workspace" && workspaces.size > 1) return { root: wrapper, files: new Map() };

  const inside = pairs
    .filter(([, home]) => home.startsWith(`${root}/`))
    .map(([path, home]) => [path, home.slice(root.length + 1)] as const)
    .filter(([, home]) => isCandidate(home));
  const taken = new Set(inside.map(([, home]) => home));
  const shared = pairs.filter(
    ([, home]) =>
      (isConfigFile(home) || (home.startsWith("skills/") && isSkillPath(home))) && !taken.has(home),
  );
  return { root, files: new Map([...inside, ...shared]) };
}

/** The file that lists the skills which come with the program, by its path in the list. */
export function bundledManifestPath({ files }: FolderChoice): string | undefined {
  return [...files].find(([, home]) => home === BUNDLED_MANIFEST)?.[0];
}

export function readAgentImportFolder(
  files: readonly HomeFile[],
  options: { includeSecrets: boolean },
): PreparedFolder | null {
  const texts = new Map(files.map(({ path, content }) => [path, content]));
  const paths = [...texts.keys()];
  let folder = agentImportFolder(paths);
  const manifest = bundledManifestPath(folder);
  if (manifest !== undefined) {
    const bundledSkills = bundledSkillNames(texts.get(manifest) ?? "");
    folder = agentImportFolder(paths, { bundledSkills });
  }
  const homeTexts = [...folder.files].map(([path, home]) => [home, texts.get(path) ?? ""] as const);
  const prepared = prepareAgentImportFiles(new Map(homeTexts), options);
  const source = detectSource([...prepared.keys()], folder.root);
  return source ? { source, root: folder.root, files: prepared } : null;
}

export function isAgentHome(paths: readonly string[]): boolean {
  if (paths.some((path) => /^\.(?:openclaw|hermes)\//.test(path))) return true;
  return [...agentImportFolder(paths).files.values()].some(
    (home) =>
      home.startsWith("memories/") ||
      HOME_MARKERS.includes(home) ||
      HOME_MARKERS.includes(home.replace(/^[^/]*\//, "")),
  );
}

/** A folder around everything, unless it is one that belongs to a home. */
function wrappingFolder(paths: readonly string[]): string {
  const folder = paths[0]?.split("/", 1)[0] ?? "";
  if (!folder || LAYOUT_FOLDERS.includes(folder)) return "";
  return paths.every((path) => path.startsWith(`${folder}/`)) ? folder : "";
}

function workspaceFolders(homePaths: readonly string[]): Set<string> {
  const folders = new Set<string>();
  for (const path of homePaths) {
    const folder = WORKSPACE.exec(path)?.[0];
    if (folder && isAgentImportCandidate(path.slice(folder.length + 1))) folders.add(folder);
  }
  return folders;
}

function detectSource(
  homePaths: readonly string[],
  root: string,
): PreparedFolder["source"] | undefined {
  if (root === ".hermes" || HERMES_MARKERS.some((marker) => homePaths.includes(marker))) {
    return "hermes";
  }
  return homePaths.some((path) => path.endsWith(".md")) ? "openclaw" : undefined;
}
