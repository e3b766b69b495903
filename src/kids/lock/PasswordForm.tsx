/** Asks a parent who has forgotten the PIN for what no child finds on this device. */
import { useRef, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { replaceWithSignIn } from "@/account/signIn/signInRoute";
import { signOut } from "@/client/auth/account";
import { useAction } from "@/client/screen/useAction";
import { useIsOpen } from "@/client/screen/useIsOpen";
import { setChildSessionActive } from "@/client/session/childSession";
import { MAX_PASSWORD_LENGTH } from "@/shared/account/passwordRules";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { checkPassword, passwordText } from "./accountPassword";
import { isKeyPress } from "./isKeyPress";

const copy = kidsCopy.lock;

export function PasswordForm({ onRight }: { onRight: () => void }) {
  const { mutedForeground } = useMobileTokens();
  const [password, setPassword] = useState("");
  const typed = useRef("");
  const { busy, error, setError, run } = useAction();
  const isOpen = useIsOpen();
  const type = (text: string) => {
    const isTyped = isKeyPress(typed.current, text);
    typed.current = isTyped ? text : "";
    setPassword(typed.current);
    setError(isTyped ? undefined : copy.typeIt);
  };
  const submit = () =>
    run(async () => {
      const answer = await checkPassword(password);
      if (answer === "right" && isOpen()) onRight();
      else setError(passwordText(answer));
    });
  return (
    <View style={styles.form}>
      <Text style={[typeScale.secondary, styles.middle, { color: mutedForeground }]}>
        {copy.forgotten}
      </Text>
      <SettingsGroup label={kidsCopy.forgot.password}>
        <SettingsInputRow
          accessibilityLabel={kidsCopy.forgot.password}
          secureTextEntry
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
          importantForAutofill="no"
          contextMenuHidden
          maxLength={MAX_PASSWORD_LENGTH}
          returnKeyType="go"
          value={password}
          onChangeText={type}
          onSubmitEditing={() => password && void submit()}
        />
      </SettingsGroup>
      <ErrorText align="center">{error}</ErrorText>
      <NativeActionButton
        label={copy.open}
        busy={busy}
        disabled={password === ""}
        onPress={() => void submit()}
      />
    </View>
  );
}

interface SignOutProps {
  label: string;
  isMain?: boolean;
}

export function LeaveAccount({ label, isMain = false }: SignOutProps) {
  const { busy, error, run } = useAction();
  const leave = async () => {
    await signOut();
    setChildSessionActive(false);
    replaceWithSignIn();
  };
  return (
    <View style={styles.leave}>
      <NativeActionButton
        label={label}
        prominence={isMain ? "primary" : "plain"}
        fill={isMain}
        busy={busy}
        style={!isMain && styles.centred}
        onPress={() => void run(leave, kidsCopy.states.error)}
      />
      <ErrorText align="center">{error}</ErrorText>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { alignSelf: "stretch", gap: 16 },
  leave: { alignSelf: "stretch", gap: 8 },
  middle: { textAlign: "center" },
  centred: { alignSelf: "center" },
});
