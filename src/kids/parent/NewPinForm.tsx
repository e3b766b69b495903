/** A new family PIN for a parent who has forgotten the old one, and proves who they are. */
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { fetchAccountSecurity } from "@/client/auth/account";
import { accountQuery } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";
import { isIdentityConfirmationRequired } from "@/contract/account/identityConfirmation";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { useIdentityConfirmation } from "@/ui/identity/useIdentityConfirmation";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { pinRefusal, pinText } from "../familyPin";
import { kidsApi } from "../kidsApi";
import { PinEntry } from "../PinEntry";
import { KidsLoadState } from "./KidsLoadState";

const copy = kidsCopy.forgot;

export function NewPinForm({ onDone }: { onDone: () => void }) {
  const { data, error, reload } = useLoaded(
    accountQuery("auth/account-security", fetchAccountSecurity),
  );
  if (!data) return <KidsLoadState failed={error !== undefined} reload={reload} />;
  return (
    <View style={styles.column}>
      <PinTitle>{copy.title}</PinTitle>
      {data.hasPassword ? <NewPin onDone={onDone} /> : <WithoutPassword onDone={onDone} />}
    </View>
  );
}

interface NewPinProps {
  onDone: () => void;
  /** A child may hold the phone, which would fill the password in. */
  isLocked?: boolean;
}

export function NewPin({ onDone, isLocked = false }: NewPinProps) {
  const [password, setPassword] = useState("");
  const [error, setError] = useState<string>();
  const reset = async (pin: string) => {
    try {
      const { ok } = await kidsApi.pin.reset({ password, pin });
      if (ok) onDone();
      else setError(copy.wrongPassword);
    } catch (failure) {
      const answer = pinRefusal(failure);
      setError(answer === "wrong" ? copy.wrongPassword : pinText(answer));
    }
  };
  return (
    <>
      <Words>{isLocked ? kidsCopy.lock.forgotten : copy.body}</Words>
      <View style={styles.wide}>
        <SettingsGroup label={copy.password}>
          <SettingsInputRow
            accessibilityLabel={copy.password}
            secureTextEntry
            autoCapitalize="none"
            textContentType="password"
            autoComplete={isLocked ? "off" : "current-password"}
            importantForAutofill={isLocked ? "no" : "auto"}
            contextMenuHidden={isLocked}
            value={password}
            onChangeText={setPassword}
          />
        </SettingsGroup>
      </View>
      <Words>{copy.newPin}</Words>
      {password !== "" && (
        <PinEntry autoFocus={false} error={error} onComplete={(pin) => void reset(pin)} />
      )}
    </>
  );
}

/** Whoever signed up elsewhere signs in there once more, or types a mailed code. */
function WithoutPassword({ onDone }: { onDone: () => void }) {
  const [error, setError] = useState<string>();
  const { withIdentityConfirmation, identityDialog } = useIdentityConfirmation();
  const reset = async (pin: string) => {
    try {
      setError(undefined);
      const { ok } = await withIdentityConfirmation(() => kidsApi.pin.set({ pin }));
      if (ok) onDone();
      else setError(kidsCopy.states.error);
    } catch (failure) {
      // Whoever gave up needs no message.
      if (!isIdentityConfirmationRequired(failure)) setError(kidsCopy.states.error);
    }
  };
  return (
    <>
      <Words>{copy.bodyWithoutPassword}</Words>
      <PinEntry label={copy.newPin} error={error} onComplete={(pin) => void reset(pin)} />
      {identityDialog}
    </>
  );
}

export function PinTitle({ children }: { children: string }) {
  const { foreground } = useMobileTokens();
  return (
    <Text accessibilityRole="header" style={[styles.title, { color: foreground }]}>
      {children}
    </Text>
  );
}

function Words({ children }: { children: string }) {
  const { mutedForeground } = useMobileTokens();
  return <Text style={[styles.text, { color: mutedForeground }]}>{children}</Text>;
}

const styles = StyleSheet.create({
  column: { alignItems: "center", gap: 16, paddingTop: 32 },
  wide: { width: "100%", maxWidth: 480 },
  title: { fontSize: 22, lineHeight: 28, fontWeight: "600", textAlign: "center" },
  text: { fontSize: 15, lineHeight: 21, textAlign: "center" },
});
