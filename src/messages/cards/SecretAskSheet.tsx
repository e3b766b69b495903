/** Takes a website login that a bot has asked for. What is typed leaves the sheet before it is sent. */
import { useEffect, useRef, useState } from "react";
import {
  KeyboardAvoidingView,
  Modal,
  ScrollView,
  StyleSheet,
  Text,
  type TextInput,
  View,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { LoginFieldsEditor } from "@/capabilities/secrets/LoginFieldsEditor";
import { useSecretSheetClose } from "@/capabilities/secrets/useSecretSheetClose";
import { useOneAtATime } from "@/client/useOneAtATime";
import {
  type LoginFieldInput,
  LoginSecretValue,
  loginCardFields,
} from "@/contract/secrets/websiteLogin";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsSwitch } from "@/ui/controls/SettingsGroup";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

interface SheetProps {
  title: string;
  destination: string;
  labels: readonly string[] | undefined;
  /** Whether the question still waits. When it no longer does, the sheet closes by itself. */
  pending: boolean;
  close: () => void;
  save: (fields: LoginFieldInput[], store: boolean) => Promise<void>;
}

export function SecretAskSheet({ title, destination, labels, pending, close, save }: SheetProps) {
  const { t } = useI18n();
  const { background, foreground, mutedForeground, destructive } = useMobileTokens();
  const { top, bottom } = useSafeAreaInsets();
  const inputs = useRef<(TextInput | null)[]>([]);
  const [fields, setFields] = useState(() =>
    loginCardFields(labels).map((field, id) => ({ id, ...field })),
  );
  const [stores, setStores] = useState(true);
  const { busy, run } = useOneAtATime();
  const [error, setError] = useState<string>();
  const empty = () => setFields((list) => list.map((field) => ({ ...field, value: "" })));
  const closing = useSecretSheetClose(inputs, empty, close);
  const isReady = LoginSecretValue.safeParse({ fields }).success;

  const { close: closeSheet } = closing;
  const closeWhenSettled = useRef(closeSheet);
  closeWhenSettled.current = closeSheet;
  useEffect(() => {
    if (!pending) closeWhenSettled.current();
  }, [pending]);

  const submit = async () => {
    if (!isReady) return;
    const filled = fields.map(({ label, value, hidden }) => ({ label, value, hidden }));
    empty();
    setError(undefined);
    try {
      await save(filled, stores);
    } catch {
      setError(t("Could not send answer"));
    }
  };
  const isEditable = !busy && !closing.closing;
  return (
    <Modal
      visible
      animationType="slide"
      presentationStyle="pageSheet"
      onShow={() => inputs.current[0]?.focus()}
      onRequestClose={closeSheet}
    >
      <KeyboardAvoidingView
        accessibilityViewIsModal
        behavior="padding"
        style={[styles.page, { backgroundColor: background, paddingTop: top + 12 }]}
      >
        <View style={styles.bar}>
          <NativeActionButton
            label={t("Cancel")}
            prominence="plain"
            fill={false}
            onPress={closeSheet}
          />
          <NativeActionButton
            label={stores ? t("Save") : t("Continue")}
            prominence={isReady ? "primary" : "plain"}
            fill={false}
            disabled={!isReady}
            busy={busy}
            onPress={() => void run(submit)}
          />
        </View>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.content, { paddingBottom: bottom + 20 }]}
        >
          <View style={styles.titles}>
            <Text numberOfLines={2} style={[typeScale.headline, { color: foreground }]}>
              {title}
            </Text>
            <Text style={[typeScale.secondary, { color: mutedForeground }]}>{destination}</Text>
          </View>
          <LoginFieldsEditor
            fields={fields}
            onChange={setFields}
            labels={labels ?? [t("Username"), t("Password")]}
            editable={isEditable}
            inputs={inputs}
            onEndEditing={closing.endEditing}
            onSubmit={() => void run(submit)}
          />
          <SettingsGroup>
            <SettingsSwitch
              label={t("Save to Vault")}
              value={stores}
              disabled={!isEditable}
              onChange={setStores}
            />
          </SettingsGroup>
          {error && (
            <Text accessibilityRole="alert" style={[typeScale.secondary, { color: destructive }]}>
              {error}
            </Text>
          )}
        </ScrollView>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  bar: { flexDirection: "row", justifyContent: "space-between", paddingHorizontal: 12 },
  content: { padding: 16, gap: 16 },
  titles: { gap: 4, paddingHorizontal: 4 },
});
