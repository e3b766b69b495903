/** Hands an attached file to another app, and says so when that fails. */

import { alertFailure } from "@/client/errors/alertFailure";
import type { ThreadTarget } from "@/client/files/artifactRequests";
import { openMobileArtifact } from "@/client/files/sharing";

interface ArtifactFile {
  target: ThreadTarget;
  artifactId: string;
  name: string;
  mimeType: string;
}

export async function shareArtifact(file: ArtifactFile, failureTitle: string): Promise<void> {
  try {
    await openMobileArtifact(file.target, file.artifactId, file.name, file.mimeType);
  } catch (error) {
    alertFailure(failureTitle, error);
  }
}
