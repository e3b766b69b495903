/** The steps of deleting an account. The server decides how its owner has to prove it. */
import { useState } from "react";
import {
  deleteAccount,
  fetchAccountSecurity,
  requestAccountDeletionCode,
} from "@/client/auth/account";
import { continueWithSso } from "@/client/auth/singleSignOn";
import { useNamedAction } from "@/client/screen/useNamedAction";
import type { OneAtATime } from "@/client/screen/useOneAtATime";
import type { AccountSecurity } from "@/contract/account/signIn";
import { t } from "@/i18n/translate";
import { leaveForSignUp } from "../signIn/signInRoute";

export function useDeletion(turn: OneAtATime) {
  const { busy: step, error, setError, run } = useNamedAction(turn);
  /** What the server demands. The dialog is open while it is known. */
  const [security, setSecurity] = useState<AccountSecurity>();
  const [proof, setProof] = useState("");
  const [isCodeSent, setCodeSent] = useState(false);

  const attempt = (name: string, action: () => Promise<void>) =>
    run(name, action, t("Could not continue"));
  const requestDeletion = () =>
    attempt("request", async () => {
      const known = await fetchAccountSecurity();
      setProof("");
      setCodeSent(false);
      setSecurity(known);
    });
  const signInAgain = () =>
    attempt("signInAgain", async () => {
      const freshOidcAuth = await continueWithSso("reauthenticate");
      setSecurity((known) => known && { ...known, freshOidcAuth });
    });
  const sendCode = () =>
    attempt("sendCode", async () => {
      await requestAccountDeletionCode();
      setCodeSent(true);
    });
  const handleDeletion = () =>
    run(
      "delete",
      async () => {
        if (security?.hasPassword) return leaveForSignUp(() => deleteAccount(proof));
        // A password may have been set, or the last sign-in grown old, since the dialog opened.
        const now = await fetchAccountSecurity();
        setSecurity(now);
        // Who has just signed in again needs no code, and what is left in its field may be wrong.
        const code = isCodeSent && !now.freshOidcAuth ? proof.trim() : "";
        if (now.hasPassword || !(now.freshOidcAuth || code)) return;
        await leaveForSignUp(() => deleteAccount(undefined, code));
      },
      t("Could not delete account"),
    );
  return {
    security,
    step,
    busy: turn.busy,
    error,
    isCodeSent,
    proof,
    requestDeletion,
    signInAgain,
    sendCode,
    handleDeletion,
    type(text: string) {
      setError(undefined);
      setProof(text);
    },
    closeDeletePrompt() {
      if (turn.busy) return;
      setSecurity(undefined);
      setProof("");
      setError(undefined);
    },
  };
}
