/** Whether a checkout was changed by hand. Files that differ only in their line ends don't count. */

const QUIETLY = ["--no-optional-locks"];
/**
 * The -c setting holds for a single call and leaves the repository's configuration alone. With
 * --no-optional-locks, git skips side writes such as refreshing the index, which could collide
 * with another git process.
 */
const ANY_LINE_ENDS = [...QUIETLY, "-c", "core.autocrlf=true"];

export const gitStatusArgv = (): string[] => [
  ...ANY_LINE_ENDS,
  "status",
  "--porcelain",
  "--untracked-files=no",
];

export const gitWorktreeContentDiffArgv = (): string[] => [
  ...ANY_LINE_ENDS,
  "diff",
  "--name-only",
  "--ignore-cr-at-eol",
];

/**
 * Compares the index with HEAD, where the diff above compares the work tree with the index. A
 * staged change shows up only here.
 */
export const gitIndexContentDiffArgv = (): string[] => [
  ...ANY_LINE_ENDS,
  "diff",
  "--cached",
  "--name-only",
  "--ignore-cr-at-eol",
];

export const gitUntrackedFilesArgv = (): string[] => [
  ...QUIETLY,
  "ls-files",
  "--others",
  "--exclude-standard",
];

export function parseGitNameOnly(output: string): string[] {
  return output
    .split("\n")
    .map((line) => line.trim())
    .filter((line) => line !== "");
}

export function resolveTrackedDirtyPaths(changes: {
  /** Whether both content diffs could be made. */
  contentDiffOk: boolean;
  contentChanged: readonly string[];
  porcelainChanged: readonly string[];
  untrackedPaths?: readonly string[];
}): { dirty: boolean; dirtyPaths: string[] } {
  const { contentDiffOk, contentChanged, porcelainChanged, untrackedPaths = [] } = changes;
  // Status is the fallback when a diff failed. The set below is needed because a file with staged
  // and unstaged changes is in both diffs.
  const tracked = contentDiffOk ? contentChanged : porcelainChanged;
  const dirtyPaths = [...new Set([...tracked, ...untrackedPaths])].filter((path) => path !== "");
  return { dirty: dirtyPaths.length > 0, dirtyPaths };
}
