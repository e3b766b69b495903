/** What of a picked folder or archive is uploaded. Sizes are tested before anything is read. */
import {
  AGENT_IMPORT_MAX_FILE_LENGTH,
  AGENT_IMPORT_MAX_FILES,
  AGENT_IMPORT_MAX_TOTAL_LENGTH,
  type AgentImportFile,
} from "@/contract/bots/agentImport";
import { AgentImportArchiveError } from "./archive/entryNames";
import { prepareAgentImportFiles } from "./config/configFiles";
import { isAgentImportSecretFile } from "./config/configNames";
import { agentImportFolder, bundledManifestPath } from "./folder";
import { bundledSkillNames } from "./hermes";
import { isSkillPath } from "./items";

export interface ChosenFile {
  path: string;
  /** The file's path in the agent's home. */
  home: string;
  content: string;
}

type FileSize = (path: string) => number | undefined;

/** Sizes are known in bytes, and no character takes more of them. */
const MAX_BYTES_PER_CHARACTER = 4;
const MAX_SIDE_FILES = 200;

/** Fails with an `AgentImportArchiveError`, or as a read does. */
export async function chooseAgentImportFiles(
  paths: readonly string[],
  read: (path: string) => string | Promise<string>,
  { size, includeSecrets }: { size?: FileSize; includeSecrets: boolean },
): Promise<{ entries: ChosenFile[]; hasSecretFiles: boolean }> {
  let folder = agentImportFolder(paths);
  const manifest = bundledManifestPath(folder);
  if (manifest !== undefined) {
    checkSizes([manifest], size);
    const bundledSkills = bundledSkillNames(await read(manifest));
    folder = agentImportFolder(paths, { bundledSkills });
  }
  const chosen = [...folder.files];
  const open = chosen.filter(([, home]) => !isAgentImportSecretFile(home));
  const kept = includeSecrets ? chosen : open;
  checkSizes(
    kept.map(([path]) => path),
    size,
  );
  const entries = await Promise.all(
    kept.map(async ([path, home]) => ({ path, home, content: await read(path) })),
  );
  return { entries, hasSecretFiles: open.length < chosen.length };
}

/** The other files in the folder of each skill, by the path of its SKILL.md in the home. */
export function agentImportSkillFiles(
  paths: readonly string[],
  chosen: Iterable<readonly [path: string, home: string]>,
): Record<string, string[]> {
  const skills = [...chosen]
    .filter(([, home]) => isSkillPath(home))
    .map(([path, home]) => ({
      path,
      home,
      folder: path.slice(0, -"/SKILL.md".length),
      files: [] as string[],
    }));
  const byFolder = new Map(skills.map((skill) => [skill.folder, skill]));
  const maxDepth = Math.max(0, ...skills.map(({ folder }) => folder.split("/").length));

  for (const path of paths) {
    let end = path.indexOf("/");
    for (let depth = 1; end !== -1 && depth <= maxDepth; depth++) {
      const skill = byFolder.get(path.slice(0, end));
      if (skill && skill.path !== path && skill.files.length < MAX_SIDE_FILES) {
        skill.files.push(path.slice(end + 1));
      }
      end = path.indexOf("/", end + 1);
    }
  }
  return Object.fromEntries(
    skills.filter(({ files }) => files.length > 0).map(({ home, files }) => [home, files]),
  );
}

export function agentImportUpload(
  entries: readonly ChosenFile[],
  options: { includeSecrets: boolean },
): AgentImportFile[] {
  const texts = new Map(entries.map(({ home, content }) => [home, content]));
  const prepared = prepareAgentImportFiles(texts, options);
  return entries.flatMap(({ path, home }) => {
    const content = prepared.get(home);
    return content === undefined ? [] : [{ path, content }];
  });
}

function checkSizes(paths: readonly string[], size: FileSize | undefined): void {
  const sizes = paths.map((path) => size?.(path) ?? 0);
  const total = sizes.reduce((sum, bytes) => sum + bytes, 0);
  const isTooLarge =
    paths.length > AGENT_IMPORT_MAX_FILES ||
    sizes.some((bytes) => bytes > AGENT_IMPORT_MAX_FILE_LENGTH * MAX_BYTES_PER_CHARACTER) ||
    total > AGENT_IMPORT_MAX_TOTAL_LENGTH * MAX_BYTES_PER_CHARACTER;
  if (isTooLarge) throw new AgentImportArchiveError("too_large");
}
