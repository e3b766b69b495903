/** Hands an attached file to another app, and says so when that fails. */

import { alertFailure } from "@/client/errors/alertFailure";
import { openMobileArtifact } from "@/client/files/sharing";
import { useStore } from "@/client/screen/useStore";
import type { ThreadTarget } from "@/client/thread/threadTarget";
import { createStore } from "@/shared/state/store";

interface ArtifactFile {
  target: ThreadTarget;
  artifactId: string;
  name: string;
  mimeType: string;
}

/** The ids of files on their way. That may take minutes, and who taps again means the same. */
const onTheirWay = createStore<readonly string[]>([]);

export const useIsOnItsWay = (artifactId: string) => useStore(onTheirWay).includes(artifactId);

export async function shareArtifact(file: ArtifactFile, failureTitle: string): Promise<void> {
  const { artifactId } = file;
  if (onTheirWay.get().includes(artifactId)) return;
  onTheirWay.set([...onTheirWay.get(), artifactId]);
  try {
    await openMobileArtifact(file.target, artifactId, file.name, file.mimeType);
  } catch (error) {
    alertFailure(failureTitle, error);
  } finally {
    onTheirWay.set(onTheirWay.get().filter((id) => id !== artifactId));
  }
}
