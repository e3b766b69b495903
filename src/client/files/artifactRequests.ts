/** Asks the server for files that bots made and people attached. */

import type { Artifact } from "@/contract/thread/artifacts";
import { rpc } from "../rpc/rpc";
import { threadTargetOf } from "../thread/threadTarget";

/** A file may be large, and its content comes in one piece. */
export const ARTIFACT_DOWNLOAD_TIMEOUT_MS = 120_000;

export const listArtifactVersions = (familyId: string) =>
  rpc("artifacts/listVersions", { familyId });

export const getArtifactById = (artifactId: string) =>
  rpc("artifacts/getById", { artifactId }, { timeoutMs: ARTIFACT_DOWNLOAD_TIMEOUT_MS });

export const removeArtifact = (artifactId: string) => rpc("artifacts/remove", { artifactId });

/** The chat that holds a file. */
export const artifactThreadTarget = (artifact: Pick<Artifact, "botId" | "groupId">) =>
  threadTargetOf(artifact);

export function matchesArtifactQuery(
  { name, description }: Pick<Artifact, "name" | "description">,
  query: string,
): boolean {
  const wanted = query.trim().toLowerCase();
  return `${name}\0${description ?? ""}`.toLowerCase().includes(wanted);
}
