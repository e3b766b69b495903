/** The two forms of the sign-in screen: for what the user knows, and for the code that was mailed. */
import { useState } from "react";
import { Pressable, StyleSheet, Text, TextInput, type TextInputProps, View } from "react-native";
import { errorText } from "@/client/errors/errorText";
import { AI_PRIVACY_URL } from "@/contract/account/aiConsentValues";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { links } from "@/platform/links";
import { MAX_PASSWORD_LENGTH, PASSWORD_RULES } from "@/shared/account/passwordRules";
import { TERMS_URL } from "@/shared/account/signupPolicy";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import { externalSignIns } from "./externalSignIn";
import { type AuthMode, CODE_LENGTH, type SignInState } from "./useSignIn";

interface FormProps {
  state: SignInState;
}

export function CredentialsForm({ state }: FormProps) {
  const { mode, typed, type, busy, error, capabilities, submit, enter } = state;
  useI18n();
  const { link } = useMobileTokens();
  const canReset = mode === "in" && capabilities?.passwordReset && capabilities.resetUrl;
  return (
    <View style={styles.form}>
      {mode === "up" && (
        <Field
          label={t("Name")}
          value={typed.name}
          onChangeText={(name) => type({ name })}
          autoComplete="name"
        />
      )}
      <Field
        label={t("Email")}
        value={typed.email}
        onChangeText={(email) => type({ email })}
        keyboardType="email-address"
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="email"
      />
      {mode !== "forgot" && <PasswordField key={`${mode} ${state.server}`} state={state} />}
      {mode === "up" && <Terms />}
      <ErrorLine error={error} />
      <NativeActionButton
        label={busy ? t("Working…") : submitLabel(state)}
        prominence="primary"
        disabled={busy}
        onPress={() => void submit()}
      />
      {mode !== "forgot" &&
        capabilities &&
        externalSignIns(capabilities).map(({ label, prominence, start }) => (
          <NativeActionButton
            key={label}
            label={label}
            prominence={prominence}
            disabled={busy}
            onPress={() => void state.startExternal(start)}
          />
        ))}
      {canReset && (
        <Pressable accessibilityRole="link" hitSlop={12} onPress={() => enter("forgot")}>
          <Text style={[typeScale.secondary, styles.centred, { color: link }]}>
            {t("Forgot password?")}
          </Text>
        </Pressable>
      )}
      {mode === "forgot" ? (
        <NativeActionButton
          label={t("Back to sign in")}
          prominence="quiet"
          onPress={() => enter("in")}
        />
      ) : (
        <ModeSwitch state={state} to={mode === "in" ? "up" : "in"} />
      )}
    </View>
  );
}

function submitLabel({ mode, usesCode }: SignInState): string {
  if (usesCode) return t("Continue");
  if (mode === "forgot") return t("Send reset link");
  return mode === "in" ? t("Sign in") : t("Sign up");
}

export function CodeEntry({ state }: FormProps) {
  const { typed, busy, error, submit, typeCode, leaveCode } = state;
  useI18n();
  return (
    <View style={styles.form}>
      <Field
        label={t("Code")}
        value={typed.code}
        onChangeText={typeCode}
        onSubmitEditing={() => void submit()}
        autoFocus
        keyboardType="number-pad"
        autoComplete="one-time-code"
        textContentType="oneTimeCode"
      />
      <ErrorLine error={error} />
      <NativeActionButton
        label={busy ? t("Working…") : t("Continue")}
        prominence="primary"
        disabled={busy || typed.code.length < CODE_LENGTH}
        onPress={() => void submit()}
      />
      <NativeActionButton
        label={t("Back")}
        prominence="quiet"
        disabled={busy}
        onPress={leaveCode}
      />
    </View>
  );
}

export function ErrorLine({ error }: { error: string | undefined }) {
  const { destructive } = useMobileTokens();
  if (!error) return null;
  return (
    <Text accessibilityRole="alert" style={[typeScale.secondary, { color: destructive }]}>
      {error}
    </Text>
  );
}

export function ModeSwitch({ state, to }: FormProps & { to: AuthMode }) {
  useI18n();
  const { mutedForeground } = useMobileTokens();
  return (
    <View style={styles.switch}>
      <Text style={[typeScale.secondary, { color: mutedForeground }]}>
        {to === "up" ? t("Don’t have an account?") : t("Already have an account?")}
      </Text>
      <NativeActionButton
        label={to === "up" ? t("Sign up") : t("Sign in")}
        prominence="plain"
        size="compact"
        fill={false}
        onPress={() => state.enter(to)}
      />
    </View>
  );
}

function PasswordField({ state }: FormProps) {
  const { mode, typed, type, submit } = state;
  useI18n();
  const { mutedForeground } = useMobileTokens();
  const [isShown, setShown] = useState(false);
  const isNew = mode === "up";
  return (
    <Field
      label={t("Password")}
      value={typed.password}
      onChangeText={(password) => type({ password })}
      onSubmitEditing={() => void submit()}
      secureTextEntry={!isShown}
      maxLength={MAX_PASSWORD_LENGTH}
      autoCapitalize="none"
      autoCorrect={false}
      returnKeyType="go"
      autoComplete={isNew ? "new-password" : "current-password"}
      {...(isNew && { passwordRules: PASSWORD_RULES })}
      trailing={
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={isShown ? t("Hide password") : t("Show password")}
          hitSlop={12}
          onPress={() => setShown(!isShown)}
        >
          <NativeSymbol
            android={isShown ? "eye-off-outline" : "eye-outline"}
            size={20}
            color={mutedForeground}
          />
        </Pressable>
      }
    />
  );
}

interface FieldProps extends TextInputProps {
  label: string;
  trailing?: React.ReactNode;
}

function Field({ label, trailing, ...input }: FieldProps) {
  const { foreground, card, border } = useMobileTokens();
  return (
    <View style={styles.field}>
      <Text aria-hidden style={[typeScale.footnote, styles.label, { color: foreground }]}>
        {label}
      </Text>
      <View style={[styles.box, { backgroundColor: card, borderColor: border }]}>
        <TextInput
          accessibilityLabel={label}
          style={[typeScale.body, styles.input, { color: foreground }]}
          {...input}
        />
        {trailing}
      </View>
    </View>
  );
}

function Terms() {
  useI18n();
  const { link, mutedForeground } = useMobileTokens();
  const pages = [
    [t("Terms of use"), TERMS_URL],
    [t("Privacy policy"), AI_PRIVACY_URL],
  ] as const;
  const open = (url: string) =>
    links.open(url).catch((error) => dialogs.alert(t("Could not continue"), errorText(error)));
  return (
    <Text style={[typeScale.footnote, { color: mutedForeground }]}>
      {t("By signing up you confirm you are 18 or older and accept:")}{" "}
      {pages.map(([label, url], at) => (
        <Text key={url}>
          {at > 0 && " · "}
          <Text accessibilityRole="link" style={{ color: link }} onPress={() => void open(url)}>
            {label}
          </Text>
        </Text>
      ))}
    </Text>
  );
}

const styles = StyleSheet.create({
  form: { gap: 16 },
  centred: { textAlign: "center" },
  switch: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    justifyContent: "center",
  },
  field: { gap: 6 },
  label: { fontWeight: fontWeight.medium },
  box: {
    flexDirection: "row",
    alignItems: "center",
    minHeight: 52,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: 16,
  },
  input: { flex: 1, minHeight: 50 },
});
