/** Shows and changes the name of the account. */
import { useState } from "react";
import { updateAccountName } from "@/client/auth/account";
import { useAction } from "@/client/screen/useAction";
import type { Loaded } from "@/client/screen/useLoaded";
import type { ProcedureReply } from "@/contract/procedures/types";
import { t } from "@/i18n/translate";
import { accountDisplay, displayName } from "@/shared/identity/displayName";

export type LoadedAccount = Loaded<ProcedureReply<"me">>;
const LONGEST_NAME = 80;

export function useAccountName({ data: account, save: store }: LoadedAccount) {
  const [draft, setDraft] = useState<string>();
  const { busy: saving, error, setError, run } = useAction();
  const { label } = accountDisplay(account ?? {}, t("Your account"));
  const current = label === account?.email ? "" : displayName(account?.name, "");

  const save = async (typed: string) => {
    const name = typed.trim();
    if (saving) return;
    if (name === "" || name === current) return setDraft(undefined);
    if (name.length > LONGEST_NAME) return setError(t("Use 80 characters or fewer"));
    await run(async () => {
      await store(
        (held) => ({ ...held, name }),
        () => updateAccountName(name),
      );
      setDraft(undefined);
    }, t("Could not update name"));
  };
  return {
    label,
    email: account?.email && account.email !== label ? account.email : undefined,
    /** Undefined while the name is not being edited. */
    draft,
    saving,
    error,
    edit() {
      if (saving) return;
      setError(undefined);
      setDraft(current);
    },
    type(text: string) {
      setError(undefined);
      setDraft(text);
    },
    save,
    close: () => !saving && setDraft(undefined),
  };
}
