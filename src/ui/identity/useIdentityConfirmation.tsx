/** For screens with something that the server only does for people who have just proved who they are. */
import { useEffect, useRef, useState } from "react";
import type { TextInputProps } from "react-native";
import { confirmIdentity, fetchAccountSecurity, requestIdentityCode } from "@/client/auth/account";
import {
  confirmIdentityOnDevice,
  type IdentityAnswer,
  type IdentityMethod,
  type IdentityProof,
  NEW_CODE,
} from "@/client/auth/confirmIdentityOnDevice";
import { continueWithSso } from "@/client/auth/singleSignOn";
import { errorText } from "@/client/errors/errorText";
import { runWithIdentityConfirmation } from "@/contract/account/identityConfirmation";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { TextFieldDialog } from "../controls/TextFieldDialog";

interface Question {
  /** Each question begins with an empty field. */
  turn: number;
  kind: IdentityProof;
  error: string | undefined;
  answer: (answer: IdentityAnswer) => void;
}

/**
 * `withIdentityConfirmation` runs a request, asks who is there if the server wants to know, and then
 * runs it once more. Whoever gives up gets the first refusal: `isIdentityConfirmationRequired` tells
 * it from a failure. The screen has to hold `identityDialog`.
 */
export function useIdentityConfirmation() {
  const [question, setQuestion] = useState<Question>();
  const pending = useRef<Question>(undefined);
  const turn = useRef(0);

  const answer = (given: IdentityAnswer) => {
    const asked = pending.current;
    pending.current = undefined;
    setQuestion(undefined);
    asked?.answer(given);
  };
  const ask = (kind: IdentityProof, error: string | undefined) =>
    new Promise<IdentityAnswer>((resolve) => {
      answer(null);
      turn.current += 1;
      pending.current = { turn: turn.current, kind, error, answer: resolve };
      setQuestion(pending.current);
    });
  useEffect(() => () => pending.current?.answer(null), []);

  const confirm = () =>
    confirmIdentityOnDevice({
      fetchAccountSecurity,
      requestIdentityCode,
      confirmIdentity,
      choose,
      ask,
      reauthenticate: () => continueWithSso("reauthenticate"),
      errorText: (failure) => errorText(failure, t("Could not continue")),
    });
  return {
    withIdentityConfirmation: <T,>(action: () => Promise<T>) =>
      runWithIdentityConfirmation(action, confirm),
    identityDialog: question && (
      <IdentityDialog key={question.turn} {...question} answer={answer} />
    ),
  };
}

const choose = (methods: IdentityMethod[]) =>
  new Promise<IdentityMethod | null>((resolve) => {
    const labels = { sso: t("Sign in again"), email: t("Email me a code") };
    const ways = methods.map((way) => ({ text: labels[way], onPress: () => resolve(way) }));
    const cancel = { text: t("Cancel"), style: "cancel" as const, onPress: () => resolve(null) };
    dialogs.alert(t("Confirm it's you"), undefined, [...ways, cancel]);
  });

const INPUTS: Record<IdentityProof, TextInputProps> = {
  password: {
    secureTextEntry: true,
    autoCapitalize: "none",
    autoComplete: "current-password",
  },
  code: { autoComplete: "one-time-code", keyboardType: "number-pad" },
};

function IdentityDialog({ kind, error, answer }: Question) {
  const { t } = useI18n();
  const [typed, setTyped] = useState("");
  const newCode = { label: t("Email me a code"), onPress: () => answer(NEW_CODE) };
  return (
    <TextFieldDialog
      title={t("Confirm it's you")}
      label={kind === "code" ? t("Code") : t("Password")}
      submitLabel={t("Continue")}
      value={typed}
      error={error}
      saving={false}
      input={INPUTS[kind]}
      extraAction={kind === "code" ? newCode : undefined}
      onChange={setTyped}
      onSubmit={answer}
      onClose={() => answer(null)}
    />
  );
}
