/** The update of a server that runs in containers: how it is done, and the commands for it. */
import type { Environment } from "../service/environment";
import { gitStep, repointStep, type UpdateStep } from "./checkout";
import { isValidImageTag } from "./images";
import { checkedGitSource } from "./repository";

const DEFAULT_COMPOSE_PROJECT_NAME = "tuvi-prod";
/**
 * Recreated when a target names no services of its own.
 */
const RECREATED_SERVICES = ["api", "worker", "web"];

export interface ComposeTarget {
  /**
   * Left out, it means the default project. An empty string is refused.
   */
  projectName?: string;
  /**
   * At least one is needed, and their order is kept, since Compose lets later files override
   * earlier ones.
   */
  composeFiles: readonly string[];
  envFiles?: readonly string[];
  services?: readonly string[];
}

interface Command {
  command: string;
  args: string[];
}

/**
 * One to 64 characters. The first must be a letter or digit, so a name can't be read as an option.
 */
export const isValidComposeProjectName = (text: string): boolean =>
  /^[A-Za-z0-9][\w-]{0,63}$/.test(text);

export function resolveComposeProjectName(environment: Environment): string {
  // A variable that is unset or blank falls through to the next one: "  " trims to "", which ||
  // skips. The default is checked like the others.
  return checkedProjectName(
    environment.COMPOSE_PROJECT_NAME?.trim() ||
      environment.TUVI_COMPOSE_PROJECT_NAME?.trim() ||
      DEFAULT_COMPOSE_PROJECT_NAME,
  );
}

export function chooseUpdateStrategy({ official }: { official: boolean }) {
  return official
    ? {
        strategy: "pull" as const,
        reason:
          "Official releases are published as images, so the update is a download and restart.",
      }
    : {
        strategy: "build" as const,
        reason:
          "A fork has no published images, so the server builds this update itself. Expect minutes, not seconds.",
      };
}

/**
 * The order of the checks is the precedence: switched off beats everything, and an updater beats a
 * checkout. Only the unavailable results carry a reason.
 */
export function resolveExecutionMode(deployment: {
  disabled?: boolean;
  hasUpdater?: boolean;
  hasCheckout?: boolean;
}): { mode: "sidecar" | "checkout" | "unavailable"; reason?: string } {
  if (deployment.disabled === true) {
    return { mode: "unavailable", reason: "Self-update is switched off for this deployment." };
  }
  if (deployment.hasUpdater === true) return { mode: "sidecar" };
  if (deployment.hasCheckout === true) return { mode: "checkout" };
  return {
    mode: "unavailable",
    reason:
      "This deployment has neither an updater sidecar nor a git checkout, so it cannot update itself. Add the `updater` service from infra/compose/docker-compose.prod.yml.",
  };
}

/**
 * A list passed in here is used as it is, even an empty one, and Compose then pulls for the whole
 * project. Without it the target's services count, or the default ones.
 */
export function composePullArgv(target: ComposeTarget, services?: readonly string[]): Command {
  return docker(target, ["pull", ...(services ?? servicesOf(target))]);
}

export function composeUpArgv(
  target: ComposeTarget,
  { build, services }: { build?: boolean; services?: readonly string[] } = {},
): Command {
  // Nothing is pulled at this point, so an image must already be there or be built by --build.
  // Compose waits up to 300 seconds for the services to be running or healthy, and fails if they
  // aren't.
  return docker(target, [
    ...["up", "--detach", "--wait", "--wait-timeout", "300", "--pull", "never"],
    build === true ? "--build" : "--no-build",
    ...(services ?? servicesOf(target)),
  ]);
}

export const composePsArgv = (target: ComposeTarget): Command =>
  docker(target, ["ps", "--format", "json"]);

/** Official images are downloaded. A fork is fetched, and built on the server. */
export function composeUpdatePlan(update: {
  strategy: string;
  target: ComposeTarget;
  remote?: string;
  branch?: string;
  repointRemote?: boolean;
  repoUrl?: string;
}): UpdateStep[] {
  const { strategy, target } = update;
  // Any strategy other than "build" is treated as a download.
  if (strategy !== "build") {
    // The pull has to come first, because the recreate step runs with --pull never.
    return [
      { id: "pull", label: "Download the new images", ...composePullArgv(target) },
      { id: "recreate", label: "Recreate the services", ...composeUpArgv(target) },
    ];
  }
  // Throws on a bad address, branch or remote before a single step exists, so a caller never holds
  // half a plan.
  const { repoUrl, branch, remote } = checkedGitSource(update);
  // Repointing must precede the fetch, which reaches the repository through the name of the
  // remote. Checkout must precede the merge, which moves whatever branch is checked out.
  return [
    ...(update.repointRemote === true && repoUrl ? [repointStep(remote, repoUrl)] : []),
    gitStep("fetch", "Fetch the latest commits", [remote, branch]),
    gitStep("checkout", `Check out ${branch}`, [branch]),
    gitStep("merge", "Fast-forward to the fetched commit", ["--ff-only", `${remote}/${branch}`]),
    {
      id: "recreate",
      label: "Build the new images and recreate the services",
      ...composeUpArgv(target, { build: true }),
    },
  ];
}

/**
 * Null, undefined and an empty previous tag count as not recorded. If the current tag is unknown,
 * any usable previous tag is accepted.
 */
export function rollbackTarget(tags: {
  previousTag?: string | null;
  currentTag?: string | null;
}): { tag: string } | { error: string } {
  const { previousTag, currentTag } = tags;
  if (!previousTag) {
    return { error: "No previous image tag was recorded, so there is nothing to roll back to." };
  }
  if (!isValidImageTag(previousTag)) {
    return { error: "The recorded previous image tag is not a usable tag." };
  }
  return previousTag === currentTag
    ? { error: "The previous image tag is the one already running." }
    : { tag: previousTag };
}

function docker(target: ComposeTarget, args: readonly string[]): Command {
  const project = checkedProjectName(target.projectName ?? DEFAULT_COMPOSE_PROJECT_NAME);
  if (target.composeFiles.length === 0) {
    throw new Error("Refusing a Compose target with no Compose file.");
  }
  // These options belong to compose itself and have to stand before the subcommand, which comes
  // first in args.
  const files = [
    ...(target.envFiles ?? []).flatMap((path) => ["--env-file", path]),
    ...target.composeFiles.flatMap((path) => ["--file", path]),
  ];
  return { command: "docker", args: ["compose", "-p", project, ...files, ...args] };
}

function checkedProjectName(name: string): string {
  if (isValidComposeProjectName(name)) return name;
  throw new Error(`Refusing an unusable Compose project name: ${name}`);
}

/**
 * An empty list means the same as none, so a target can't widen a command to the whole project by
 * accident.
 */
const servicesOf = ({ services }: ComposeTarget) =>
  services && services.length > 0 ? services : RECREATED_SERVICES;
