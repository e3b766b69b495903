import { alertFailure } from "@/client/errors/alertFailure";
import { removeArtifact } from "@/client/files/artifactRequests";
import { t } from "@/i18n/translate";
import { confirm } from "@/ui/sheets/confirm";

interface Removal {
  id: string;
  name: string;
  /** All versions go. */
  versionCount: number;
}

export function confirmArtifactRemoval({ id, name, versionCount }: Removal, onRemoved: () => void) {
  const message =
    versionCount > 1
      ? t("This deletes all {count} versions of this artifact. This can't be undone.", {
          count: versionCount,
        })
      : t("This can't be undone.");
  confirm({ title: t('Delete "{name}"?', { name }), message, action: t("Delete") }, async () => {
    try {
      await removeArtifact(id);
      onRemoved();
    } catch (failure) {
      alertFailure(t("Could not delete this artifact"), failure);
    }
  });
}
