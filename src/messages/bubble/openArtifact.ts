/** Hands an attached file to another app, and says so when that fails. */

import { errorText } from "@/client/errors/errorText";
import type { ThreadTarget } from "@/client/files/artifactRequests";
import { openMobileArtifact } from "@/client/files/sharing";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";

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
    dialogs.alert(failureTitle, errorText(error, t("Try again.")));
  }
}
