/** Deletes the account for good. */
import {
  ActivityIndicator,
  Modal,
  ScrollView,
  StyleSheet,
  Text,
  TextInput,
  View,
} from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import type { OneAtATime } from "@/client/screen/useOneAtATime";
import type { AccountSecurity } from "@/contract/account/signIn";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { Backdrop } from "@/ui/sheets/Backdrop";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { useDeletion } from "./useDeletion";

export function DeleteAccount({ turn }: { turn: OneAtATime }) {
  useI18n();
  const deletion = useDeletion(turn);
  const { security, step, busy, error, requestDeletion } = deletion;
  const { destructive } = useMobileTokens();
  return (
    <View style={styles.section}>
      <SettingsGroup>
        <SettingsRow
          destructive
          title={t("Delete account")}
          disabled={busy}
          dimmed={busy}
          trailing={step === "request" && <ActivityIndicator color={destructive} />}
          onPress={() => void requestDeletion()}
        />
      </SettingsGroup>
      {security ? (
        <DeletionDialog {...deletion} security={security} />
      ) : (
        <ErrorText>{error}</ErrorText>
      )}
    </View>
  );
}

type DialogProps = ReturnType<typeof useDeletion> & { security: AccountSecurity };

function DeletionDialog(props: DialogProps) {
  const { security, step, busy, error, isCodeSent, proof, closeDeletePrompt } = props;
  const { hasPassword, emailDeletion, freshOidcAuth, sso } = security;
  const { card, foreground, mutedForeground } = useMobileTokens();
  const isProven = hasPassword
    ? proof !== ""
    : freshOidcAuth || (isCodeSent && proof.trim() !== "");
  return (
    <Modal transparent animationType="fade" onRequestClose={closeDeletePrompt}>
      <KeyboardAvoidingView behavior="padding" style={styles.frame}>
        <Backdrop onPress={closeDeletePrompt} />
        <ScrollView
          accessibilityViewIsModal
          keyboardShouldPersistTaps="handled"
          style={[styles.dialog, { backgroundColor: card }]}
          contentContainerStyle={styles.contents}
        >
          <Text accessibilityRole="header" style={[styles.title, { color: foreground }]}>
            {t("Delete your account?")}
          </Text>
          <Text style={[typeScale.secondary, { color: mutedForeground }]}>
            {t(
              "This permanently deletes your account, bots, conversations, memories, files, and saved connections. This cannot be undone.",
            )}
          </Text>
          {!hasPassword && sso && (
            <NativeActionButton
              label={t("Sign in again")}
              prominence="secondary"
              busy={step === "signInAgain"}
              disabled={busy}
              onPress={() => void props.signInAgain()}
            />
          )}
          {!hasPassword && emailDeletion && (
            <NativeActionButton
              label={t("Send deletion code")}
              prominence="secondary"
              busy={step === "sendCode"}
              disabled={busy}
              onPress={() => void props.sendCode()}
            />
          )}
          {(hasPassword || isCodeSent) && <ProofField {...props} />}
          <ErrorText>{error}</ErrorText>
          <View style={styles.actions}>
            <NativeActionButton
              label={t("Cancel")}
              variant="text"
              style={styles.action}
              prominence="secondary"
              disabled={busy}
              onPress={closeDeletePrompt}
            />
            <NativeActionButton
              label={t("Delete")}
              variant="text"
              style={styles.action}
              prominence="destructive"
              busy={step === "delete"}
              disabled={busy || !isProven}
              onPress={() => void props.handleDeletion()}
            />
          </View>
        </ScrollView>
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

const styles = StyleSheet.create({
  section: { gap: 8 },
  frame: { flex: 1, alignItems: "center", justifyContent: "center", paddingHorizontal: 24 },
  // The dialog is as high as what it holds. Above a keyboard it may have to be scrolled.
  dialog: { flexGrow: 0, width: "100%", maxWidth: 560, marginVertical: 24, borderRadius: 28 },
  contents: { padding: 24, gap: 16 },
  title: { fontSize: 24, lineHeight: 32 },
  field: { minHeight: 48, borderRadius: 14, paddingHorizontal: 14 },
  actions: {
    flexDirection: "row",
    flexWrap: "wrap",
    justifyContent: "flex-end",
    columnGap: 24,
  },
  action: { alignSelf: "center", minHeight: 44 },
});
