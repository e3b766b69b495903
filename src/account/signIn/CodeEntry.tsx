/** Asks for the code that was mailed. Its last digit signs in. */
import { StyleSheet, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { typeScale } from "@/ui/tokens/tokens";
import { SignInButton } from "./SignInButton";
import { SignInField } from "./SignInField";
import { CODE_LENGTH, type SignInState } from "./useSignIn";

export function CodeEntry({ state }: { state: SignInState }) {
  const { typed, busy, error, submit, typeCode, sendAnotherCode, leaveCode } = state;
  const { t } = useI18n();
  return (
    <View style={styles.form}>
      <SignInField
        label={t("Code")}
        value={typed.code}
        onChangeText={typeCode}
        onSubmitEditing={() => void submit()}
        submitBehavior="submit"
        autoFocus
        keyboardType="number-pad"
        autoComplete="one-time-code"
        style={styles.digits}
      />
      <SignInButton
        label={busy ? t("Working…") : t("Continue")}
        disabled={busy || typed.code.length < CODE_LENGTH}
        onPress={() => void submit()}
      />
      <SignInButton
        label={t("Send another code")}
        prominence="quiet"
        disabled={busy}
        onPress={() => void sendAnotherCode()}
      />
      <SignInButton label={t("Back")} prominence="quiet" disabled={busy} onPress={leaveCode} />
      <ErrorText align="center">{error}</ErrorText>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 16 },
  digits: {
    ...typeScale.title,
    letterSpacing: 8,
    textAlign: "center",
    fontVariant: ["tabular-nums"],
  },
});
