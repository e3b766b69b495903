import { useState } from "react";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { MAX_MODEL_CONNECTION_LABEL } from "@/contract/models/limits";
import type { ModelCredential } from "@/contract/models/records";
import { t } from "@/i18n/translate";
import { NameDialog } from "@/ui/controls/NameDialog";
import type { ModelRecords } from "./useModelRecords";

interface Props extends Pick<ModelRecords, "showConnections"> {
  connection: ModelCredential;
  onClose: () => void;
}

/** Tells several connections to one provider apart. */
export function RenameConnection({ connection, showConnections, onClose }: Props) {
  const { id: credentialId } = connection;
  const [draft, setDraft] = useState(connection.label);
  const { busy, error, run } = useAction();
  const save = async (typed: string) => {
    const label = typed.trim().slice(0, MAX_MODEL_CONNECTION_LABEL);
    if (label === "" || label === connection.label) return onClose();
    await run(async () => {
      await rpc("models/rename", { credentialId, label });
      showConnections((held) =>
        held.map((each) => (each.id === credentialId ? { ...each, label } : each)),
      );
      onClose();
    }, t("Could not update name"));
  };
  return (
    <NameDialog
      draft={draft}
      error={error}
      saving={busy}
      onChange={setDraft}
      onSave={(text) => void save(text)}
      onClose={onClose}
    />
  );
}
