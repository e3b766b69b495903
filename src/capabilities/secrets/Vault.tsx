/** The credentials that bots may use: those of the account, or those of a space that keeps its own. */
import { useFocusEffect, useNavigation } from "expo-router";
import { useCallback, useState } from "react";
import { useAction } from "@/client/screen/useAction";
import { useLoaded } from "@/client/screen/useLoaded";
import { isIdentityConfirmationRequired } from "@/contract/account/identityConfirmation";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsMenuRow } from "@/ui/controls/SettingsMenuRow";
import { useIdentityConfirmation } from "@/ui/identity/useIdentityConfirmation";
import { LoadState } from "@/ui/layout/LoadState";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useDrawnRows } from "@/ui/layout/useDrawnRows";
import { confirm } from "@/ui/sheets/confirm";
import { useSettingsTarget } from "../useSettingsTarget";
import {
  credentialDetail,
  type ReadableCredential,
  readableCredential,
  type VaultDestination,
  type VaultEntry,
  withCredential,
} from "./credentialDrafts";
import { showSecret } from "./revealedSecret";
import { VaultCredentialSheet } from "./VaultCredentialSheet";

export function Vault() {
  const vault = useVault();
  const { data: entries, busy, actionError } = vault;
  const [sheet, setSheet] = useState<"add" | ReadableCredential>();
  return (
    <SettingsPage>
      <PageError>{actionError}</PageError>
      <LoadState {...vault} />
      {entries && (
        <Credentials
          entries={entries}
          busy={busy}
          onShow={vault.reveal}
          onReplace={setSheet}
          onRemove={vault.remove}
          onAdd={() => setSheet("add")}
        />
      )}
      {vault.identityDialog}
      {sheet && (
        <VaultCredentialSheet
          replacing={sheet === "add" ? null : sheet}
          onSave={vault.put}
          onClose={() => setSheet(undefined)}
        />
      )}
    </SettingsPage>
  );
}

function useVault() {
  const { t } = useI18n();
  const { target, query, rpc } = useSettingsTarget();
  const { scope } = target;
  const navigation = useNavigation();
  const { withIdentityConfirmation, identityDialog } = useIdentityConfirmation();
  const { busy, error: actionError, setError, run } = useAction();
  const loaded = useLoaded(query("vault/list", { scope }));
  const { show } = loaded;
  useFocusEffect(useCallback(() => setError(undefined), [setError]));

  const put = async (destination: VaultDestination, value: string) => {
    setError(undefined);
    const stored = await rpc("vault/put", { scope, destination, value });
    show((entries) => withCredential(entries, stored));
  };
  const remove = (name: string) =>
    run(async () => {
      await rpc("vault/remove", { scope, name });
      show((entries) => entries.filter((entry) => entry.name !== name));
    }, t("Could not remove the credential"));
  const reveal = (name: string) =>
    run(async () => {
      try {
        const secret = await withIdentityConfirmation(() => rpc("vault/reveal", { scope, name }));
        if (navigation.isFocused()) showSecret(name, secret);
      } catch (failure) {
        // Whoever gives up proving who they are knows why nothing is shown.
        if (!isIdentityConfirmationRequired(failure)) throw failure;
      }
    }, t("Could not show the credential"));
  return { ...loaded, busy, actionError, put, remove, reveal, identityDialog };
}

interface ListProps extends Omit<RowProps, "entry"> {
  entries: readonly VaultEntry[];
  onAdd: () => void;
}

function Credentials({ entries, onAdd, ...row }: ListProps) {
  const { t } = useI18n();
  const drawn = useDrawnRows(entries.length);
  return (
    <SettingsGroup>
      {entries.slice(0, drawn).map((entry) => (
        <CredentialRow key={entry.name} entry={entry} {...row} />
      ))}
      {drawn === entries.length && (
        <SettingsRow
          tinted
          title={t("Add credential")}
          disabled={row.busy}
          dimmed={row.busy}
          onPress={onAdd}
        />
      )}
    </SettingsGroup>
  );
}

interface RowProps {
  entry: VaultEntry;
  busy: boolean;
  onShow: (name: string) => void;
  onReplace: (credential: ReadableCredential) => void;
  onRemove: (name: string) => void;
}

function CredentialRow({ entry, busy, onShow, onReplace, onRemove }: RowProps) {
  const { t } = useI18n();
  const { name } = entry;
  const readable = readableCredential(entry);
  const choose = (id: string) => {
    if (busy) return;
    if (id === "show") onShow(name);
    if (id === "replace" && readable) onReplace(readable);
    if (id === "remove") {
      confirm({ title: t("Remove {name}?", { name }), action: t("Remove") }, () => onRemove(name));
    }
  };
  return (
    <SettingsMenuRow
      title={name}
      detail={credentialDetail(entry)}
      dimmed={busy}
      actions={[
        ...(readable
          ? [
              { id: "show", title: t("Show") },
              { id: "replace", title: t("Replace value") },
            ]
          : []),
        { id: "remove", title: t("Remove"), attributes: { destructive: true } },
      ]}
      onAction={choose}
    />
  );
}
