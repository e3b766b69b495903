/** Renames and removes the accounts of apps. */
import { useState } from "react";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { useNamedAction } from "@/client/screen/useNamedAction";
import type { Connection } from "@/contract/integrations/connections";
import { useI18n } from "@/i18n/useI18n";
import { type AppName, catalogItemKey } from "@/shared/apps/appCatalog";
import { createTaskQueue } from "@/shared/state/taskQueue";
import type { useApps } from "./useApps";

export type AccountActions = ReturnType<typeof useAccounts>;

export function useAccounts({
  reload,
  updateAccount,
}: Pick<ReturnType<typeof useApps>, "reload" | "updateAccount">) {
  const { t } = useI18n();
  const { busy, error, setError, run } = useNamedAction();
  // Leaving the field by pressing another button starts both.
  const renames = useAction();
  // Whoever goes on to the next field has left the one before.
  const [afterOthers] = useState(createTaskQueue);

  const revoke = async (account: Connection) => {
    renames.setError(undefined);
    await rpc("connections/revoke", { connectionId: account.id });
    updateAccount({ ...account, status: "revoked" });
  };
  const revokeAccount = (account: Connection) =>
    run(
      account.id,
      async () => {
        await revoke(account);
        await reload();
      },
      t("Could not revoke connection"),
    );
  /** One after the other: what is gone stays gone when a later one fails. */
  const uninstall = (app: AppName, accounts: readonly Connection[], onDone: () => void) =>
    run(
      catalogItemKey(app),
      async () => {
        try {
          for (const account of accounts) await revoke(account);
        } finally {
          await reload();
        }
        onDone();
      },
      t("Could not revoke connection"),
    );
  const renameAccount = (account: Connection, label: string, onRenamed: (name: string) => void) => {
    const displayName = label.trim();
    if (!displayName || displayName === account.displayName) return;
    const store = async () => {
      const renamed = await rpc("connections/rename", { connectionId: account.id, displayName });
      updateAccount(renamed);
      onRenamed(renamed.displayName);
    };
    return afterOthers(() => renames.run(store, t("Could not rename connection")));
  };
  const clearError = () => {
    setError(undefined);
    renames.setError(undefined);
  };
  return {
    busy,
    error: error ?? renames.error,
    clearError,
    revokeAccount,
    uninstall,
    renameAccount,
  };
}
