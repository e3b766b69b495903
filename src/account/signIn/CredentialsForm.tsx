/** Asks for what the user knows: name, address and password, as far as the mode needs them. */
import { useRef, useState } from "react";
import { Pressable, StyleSheet, type TextInput, View } from "react-native";
import { useLeavingApp } from "@/client/screen/useLeavingApp";
import { familyLock } from "@/client/session/familyLock";
import { useI18n } from "@/i18n/useI18n";
import { MAX_PASSWORD_LENGTH, PASSWORD_RULES } from "@/shared/account/passwordRules";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { LateGroups } from "@/ui/layout/LateGroups";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { ChildEntry } from "./ChildEntry";
import { ExternalButtons } from "./ExternalButtons";
import { ModeSwitch } from "./ModeSwitch";
import { SignInButton } from "./SignInButton";
import { SignInField } from "./SignInField";
import { Terms } from "./Terms";
import { TextLink } from "./TextLink";
import type { SignInState } from "./useSignIn";

interface FormProps {
  state: SignInState;
}

export function CredentialsForm({ state }: FormProps) {
  const { mode, usesCode, busy, error, capabilities, submit, enter } = state;
  const { t } = useI18n();
  const labels = { in: t("Sign in"), up: t("Sign up"), forgot: t("Send reset link") };
  const label = usesCode ? t("Continue") : labels[mode];
  const canReset = mode === "in" && capabilities?.passwordReset && capabilities.resetUrl;
  return (
    <View style={styles.form}>
      <Fields state={state} />
      {mode === "up" && <Terms />}
      <SignInButton
        label={busy ? t("Working…") : label}
        disabled={busy}
        onPress={() => void submit()}
      />
      <LateGroups gap={GAP}>
        <ErrorText align="center">{error}</ErrorText>
      </LateGroups>
      {mode !== "forgot" && <ExternalButtons state={state} />}
      <View style={styles.ways}>
        {canReset && <TextLink label={t("Forgot password?")} onPress={() => enter("forgot")} />}
        <ChildEntry mode={mode} />
        {mode === "forgot" ? (
          <TextLink role="button" label={t("Back to sign in")} onPress={() => enter("in")} />
        ) : (
          <ModeSwitch to={mode === "in" ? "up" : "in"} enter={enter} />
        )}
      </View>
    </View>
  );
}

/** The keyboard's return key leads from one field to the next, and from the last one on. */
function Fields({ state }: FormProps) {
  const { mode, typed, type, submit, server } = state;
  const { t } = useI18n();
  const email = useRef<TextInput>(null);
  const password = useRef<TextInput>(null);
  return (
    <>
      {mode === "up" && (
        <SignInField
          label={t("Name")}
          value={typed.name}
          onChangeText={(name) => type({ name })}
          autoComplete="name"
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => email.current?.focus()}
        />
      )}
      <SignInField
        ref={email}
        label={t("Email")}
        value={typed.email}
        onChangeText={(email) => type({ email })}
        keyboardType="email-address"
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="email"
        returnKeyType={mode === "forgot" ? "go" : "next"}
        submitBehavior="submit"
        onSubmitEditing={() => (mode === "forgot" ? void submit() : password.current?.focus())}
      />
      {mode !== "forgot" && (
        <PasswordField key={`${mode} ${server}`} ref={password} state={state} />
      )}
    </>
  );
}

function PasswordField({ state, ref }: FormProps & { ref: React.Ref<TextInput> }) {
  const { mode, typed, type, submit } = state;
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const [isShown, setShown] = useState(false);
  useLeavingApp(() => setShown(false));
  const isNew = mode === "up";
  /** The phone fills in what it has kept, and a child who reads that makes a new family PIN with it. */
  const mayHaveChild = familyLock.get() !== undefined;
  return (
    <SignInField
      ref={ref}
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
        !mayHaveChild && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={isShown ? t("Hide password") : t("Show password")}
            onPress={() => setShown(!isShown)}
            style={styles.eye}
          >
            <NativeSymbol
              android={isShown ? "eye-off-outline" : "eye-outline"}
              size={20}
              color={mutedForeground}
            />
          </Pressable>
        )
      }
    />
  );
}

const GAP = 16;

const styles = StyleSheet.create({
  form: { gap: GAP },
  ways: { alignItems: "center" },
  eye: { width: 48, height: 48, alignItems: "center", justifyContent: "center" },
});
