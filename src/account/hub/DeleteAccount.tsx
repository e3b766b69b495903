/** Deletes the account for good. The server decides how its owner has to prove it. */
import { useState } from "react";
import { Modal, Pressable, StyleSheet, Text, TextInput, View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import {
  deleteAccount,
  fetchAccountSecurity,
  requestAccountDeletionCode,
} from "@/client/auth/account";
import { errorText } from "@/client/errors/errorText";
import { useOneAtATime } from "@/client/useOneAtATime";
import type { AccountSecurity } from "@/contract/account/signIn";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { replaceWithSignIn } from "../signIn/signInRoute";

export function DeleteAccount() {
  useI18n();
  const deletion = useDeletion();
  const { security, busy, error, open } = deletion;
  return (
    <View style={styles.section}>
      <SettingsGroup>
        <SettingsRow
          destructive
          title={t("Delete account")}
          disabled={busy}
          dimmed={busy}
          onPress={() => void open()}
        />
      </SettingsGroup>
      {security ? <DeletionDialog {...deletion} security={security} /> : <Failure text={error} />}
    </View>
  );
}

function useDeletion() {
  const { busy, run } = useOneAtATime();
  /** What the server demands. The dialog is open while it is known. */
  const [security, setSecurity] = useState<AccountSecurity>();
  const [proof, setProof] = useState("");
  const [isCodeSent, setCodeSent] = useState(false);
  const [error, setError] = useState<string>();

  const attempt = (step: () => Promise<void>, fallback: string) =>
    run(async () => {
      setError(undefined);
      try {
        await step();
      } catch (failure) {
        setError(errorText(failure, fallback));
      }
    });
  const open = () =>
    attempt(async () => {
      const known = await fetchAccountSecurity();
      setProof("");
      setCodeSent(false);
      setSecurity(known);
    }, t("Could not continue"));
  const sendCode = () =>
    attempt(async () => {
      await requestAccountDeletionCode();
      setCodeSent(true);
    }, t("Could not continue"));
  const remove = () =>
    attempt(async () => {
      if (security?.hasPassword) {
        await deleteAccount(proof);
      } else {
        // A password may have been set, or the last sign-in grown old, since the dialog opened.
        const now = await fetchAccountSecurity();
        setSecurity(now);
        const code = isCodeSent ? proof.trim() : "";
        if (now.hasPassword || !(now.freshOidcAuth || code)) return;
        await deleteAccount(undefined, code);
      }
      replaceWithSignIn("/sign-in");
    }, t("Could not delete account"));
  return {
    security,
    busy,
    error,
    isCodeSent,
    proof,
    type(text: string) {
      setError(undefined);
      setProof(text);
    },
    open,
    sendCode,
    remove,
    close() {
      if (busy) return;
      setSecurity(undefined);
      setProof("");
      setError(undefined);
    },
  };
}

type DialogProps = ReturnType<typeof useDeletion> & { security: AccountSecurity };

function DeletionDialog(props: DialogProps) {
  const { security, busy, error, isCodeSent, proof, close } = props;
  const { hasPassword, emailDeletion, freshOidcAuth } = security;
  const { overlay, card, foreground, mutedForeground } = useMobileTokens();
  const isProven = hasPassword
    ? proof !== ""
    : freshOidcAuth || (isCodeSent && proof.trim() !== "");
  return (
    <Modal transparent animationType="fade" onRequestClose={close}>
      <KeyboardAvoidingView behavior="padding" style={styles.frame}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t("Cancel")}
          onPress={close}
          style={[StyleSheet.absoluteFill, { backgroundColor: overlay }]}
        />
        <View accessibilityViewIsModal style={[styles.dialog, { backgroundColor: card }]}>
          <Text accessibilityRole="header" style={[typeScale.cardTitle, { color: foreground }]}>
            {t("Delete your account?")}
          </Text>
          <Text style={[typeScale.secondary, { color: mutedForeground }]}>
            {t(
              "This permanently deletes your account, bots, conversations, memories, files, and saved connections. This cannot be undone.",
            )}
          </Text>
          {!hasPassword && emailDeletion && (
            <NativeActionButton
              label={t("Send deletion code")}
              prominence="secondary"
              disabled={busy}
              onPress={() => void props.sendCode()}
            />
          )}
          {(hasPassword || isCodeSent) && <ProofField {...props} />}
          <Failure text={error} />
          <View style={styles.actions}>
            <NativeActionButton
              label={t("Cancel")}
              prominence="secondary"
              disabled={busy}
              onPress={close}
            />
            <NativeActionButton
              label={t("Delete")}
              prominence="destructive"
              busy={busy}
              disabled={!isProven}
              onPress={() => void props.remove()}
            />
          </View>
        </View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

function ProofField({ security, busy, proof, type }: DialogProps) {
  const { foreground, mutedForeground, background } = useMobileTokens();
  const { hasPassword } = security;
  const label = hasPassword ? t("Current password") : t("Deletion code");
  return (
    <TextInput
      autoFocus
      accessibilityLabel={label}
      placeholder={label}
      placeholderTextColor={mutedForeground}
      secureTextEntry={hasPassword}
      autoComplete={hasPassword ? "current-password" : "one-time-code"}
      autoCapitalize="none"
      autoCorrect={false}
      editable={!busy}
      value={proof}
      onChangeText={type}
      style={[typeScale.body, styles.field, { color: foreground, backgroundColor: background }]}
    />
  );
}

function Failure({ text }: { text: string | undefined }) {
  const { destructive } = useMobileTokens();
  if (!text) return null;
  return (
    <Text accessibilityRole="alert" style={[typeScale.secondary, { color: destructive }]}>
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  section: { gap: 8 },
  frame: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24 },
  dialog: { width: "100%", maxWidth: 420, borderRadius: 24, padding: 20, gap: 14 },
  field: { minHeight: 48, borderRadius: 14, paddingHorizontal: 14 },
  actions: { flexDirection: "row", justifyContent: "flex-end", gap: 8 },
});
