/** The update of a server that runs from a git checkout: whether there is one, and its steps. */
import { checkedGitSource } from "./repository";

/** Run by the caller, one after the other. */
export interface UpdateStep {
  id: string;
  label: string;
  command: string;
  args: string[];
}

export interface GitStatus {
  clean: boolean;
  changed: string[];
}

export type UpdateAvailability =
  | { status: "unavailable"; reason: string }
  | { status: "dirty"; changed: string[] }
  | { status: "up-to-date"; commit: string }
  | { status: "available"; commit: string; targetCommit: string; behindBy: number };

const PACKAGE_MANAGER = "pnpm";

export const isGitCommit = (text: string): boolean =>
  /^(?:[0-9a-f]{40}|[0-9a-f]{64})$/i.test(text.trim());

export const shortCommit = (commit: string | undefined): string =>
  commit ? commit.trim().slice(0, 7) : "unknown";

export function parseGitStatusPorcelain(output: string): GitStatus {
  const changed = output
    .split("\n")
    .map((line) => line.trimEnd().slice("XY ".length).trim())
    .filter((path) => path !== "");
  return { clean: changed.length === 0, changed };
}

/** Local changes are told first: they would be in the way of any update. */
export function decideUpdateAvailability(input: {
  /** Why this checkout can't update. */
  checkoutReason?: string;
  commit?: string;
  targetCommit?: string;
  status?: GitStatus;
  behindBy?: number;
}): UpdateAvailability {
  const { checkoutReason, commit, targetCommit, status, behindBy = 0 } = input;
  if (checkoutReason) return { status: "unavailable", reason: checkoutReason };
  if (!commit || !targetCommit) {
    return { status: "unavailable", reason: "Could not read the current commit." };
  }
  if (status && !status.clean) return { status: "dirty", changed: status.changed };
  if (commit === targetCommit) return { status: "up-to-date", commit };
  return { status: "available", commit, targetCommit, behindBy };
}

/** Throws when an argument is nothing that git may get to see. */
export function updateSteps(update: {
  remoteUrl: string;
  /** The commit that was examined: nothing newer is taken, whatever the branch holds by then. */
  targetCommit: string;
  branch: string;
  remote?: string;
  repointRemote?: boolean;
}): UpdateStep[] {
  if (!isGitCommit(update.targetCommit)) throw new Error("An update needs a full commit digest.");
  const {
    repoUrl = "",
    branch,
    remote,
  } = checkedGitSource({
    ...update,
    repoUrl: update.remoteUrl,
  });
  return [
    ...(update.repointRemote === true ? [repointStep(remote, repoUrl)] : []),
    gitStep("fetch", "Fetch the selected branch", ["--no-tags", "--prune", remote, branch]),
    gitStep("merge", "Fast-forward to the checked commit", [
      "--ff-only",
      update.targetCommit.trim(),
    ]),
    {
      id: "install",
      label: "Install dependencies",
      command: PACKAGE_MANAGER,
      args: ["install", "--frozen-lockfile"],
    },
    scriptStep("generate", "Regenerate the database client", "@kestal/db"),
    scriptStep("build", "Build the web app", "@kestal/web"),
    scriptStep("migrate", "Apply database migrations", "@kestal/db"),
  ];
}

export function repointStep(remote: string, repoUrl: string): UpdateStep {
  return {
    id: "remote",
    label: "Point the checkout at the chosen repository",
    command: "git",
    args: ["remote", "set-url", remote, repoUrl],
  };
}

/** The step is named after the git command. */
export function gitStep(id: string, label: string, args: string[]): UpdateStep {
  return { id, label, command: "git", args: [id, ...args] };
}

function scriptStep(id: string, label: string, workspace: string): UpdateStep {
  return { id, label, command: PACKAGE_MANAGER, args: ["run", "--filter", workspace, id] };
}
