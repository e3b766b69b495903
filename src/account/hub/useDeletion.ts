/** The steps of deleting an account. The server decides how its owner has to prove it. */
import { useState } from "react";
import {
  deleteAccount,
  fetchAccountSecurity,
  requestAccountDeletionCode,
} from "@/client/auth/account";
import { continueWithSso } from "@/client/auth/singleSignOn";
import { useAction } from "@/client/useAction";
import type { OneAtATime } from "@/client/useOneAtATime";
import type { AccountSecurity } from "@/contract/account/signIn";
import { t } from "@/i18n/translate";
import { leaveForSignUp } from "../signIn/signInRoute";

export function useDeletion(turn: OneAtATime) {
  const { busy, error, setError, run } = useAction(turn);
  /** What the server demands. The dialog is open while it is known. */
  const [security, setSecurity] = useState<AccountSecurity>();
  const [proof, setProof] = useState("");
  const [isCodeSent, setCodeSent] = useState(false);

  const attempt = (step: () => Promise<void>) => run(step, t("Could not continue"));
  const requestDeletion = () =>
    attempt(async () => {
      const known = await fetchAccountSecurity();
      setProof("");
      setCodeSent(false);
      setSecurity(known);
    });
  const signInAgain = () =>
    attempt(async () => {
      const freshOidcAuth = await continueWithSso("reauthenticate");
      setSecurity((known) => known && { ...known, freshOidcAuth });
    });
  const sendCode = () =>
    attempt(async () => {
      await requestAccountDeletionCode();
      setCodeSent(true);
    });
  const handleDeletion = () =>
    run(async () => {
      if (security?.hasPassword) return leaveForSignUp(() => deleteAccount(proof));
      // A password may have been set, or the last sign-in grown old, since the dialog opened.
      const now = await fetchAccountSecurity();
      setSecurity(now);
      const code = isCodeSent ? proof.trim() : "";
      if (now.hasPassword || !(now.freshOidcAuth || code)) return;
      await leaveForSignUp(() => deleteAccount(undefined, code));
    }, t("Could not delete account"));
  return {
    ...{ security, busy, error, isCodeSent, proof },
    ...{ requestDeletion, signInAgain, sendCode, handleDeletion },
    type(text: string) {
      setError(undefined);
      setProof(text);
    },
    closeDeletePrompt() {
      if (busy) return;
      setSecurity(undefined);
      setProof("");
      setError(undefined);
    },
  };
}
