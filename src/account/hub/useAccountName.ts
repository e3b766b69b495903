/** Shows and changes the name of the account. The newest save decides what is shown. */
import { useRef, useState } from "react";
import { updateAccountName } from "@/client/auth/account";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import { useOneAtATime } from "@/client/useOneAtATime";
import type { ProcedureReply } from "@/contract/procedures/types";
import { t } from "@/i18n/translate";
import { accountDisplay, displayName } from "@/shared/identity/displayName";

type Account = ProcedureReply<"me">;
const LONGEST_NAME = 80;

export function useAccountName(
  account: Account | undefined,
  onChange: (change: (held: Account | undefined) => Account | undefined) => void,
) {
  const [draft, setDraft] = useState<string>();
  const { busy: saving, run } = useOneAtATime();
  const [error, setError] = useState<string>();
  const saves = useRef(0);
  const { label } = accountDisplay(account ?? {}, t("Your account"));
  const current = label === account?.email ? "" : displayName(account?.name, "");

  const send = async (name: string) => {
    setError(undefined);
    try {
      await updateAccountName(name);
      saves.current += 1;
      const own = saves.current;
      onChange((held) => held && { ...held, name });
      setDraft(undefined);
      rpc("me").then(
        (fresh) => own === saves.current && onChange(() => fresh),
        () => {},
      );
    } catch (failure) {
      setError(errorText(failure, t("Could not update name")));
    }
  };
  const save = async (typed: string) => {
    const name = typed.trim();
    if (saving) return;
    if (name === "" || name === current) return setDraft(undefined);
    if (name.length > LONGEST_NAME) return setError(t("Use 80 characters or fewer"));
    await run(() => send(name));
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
