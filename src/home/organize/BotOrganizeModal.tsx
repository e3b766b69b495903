/** Pins, silences and moves one chat of the inbox. The caller speaks to the server. */
import { useState } from "react";
import { Modal, ScrollView, StyleSheet, View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/useI18n";
import { Backdrop } from "@/ui/sheets/Backdrop";
import { NativeSheet, useNativeSheet } from "@/ui/sheets/NativeSheet";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { OrganizeActions, type OrganizeProps } from "./OrganizeActions";

export function BotOrganizeModal(props: OrganizeProps) {
  const { bot, onClose } = props;
  const { t } = useI18n();
  const { card } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  const Sheet = useNativeSheet();
  const [label] = useState(bot.name);
  if (Sheet === undefined) return null;
  if (Sheet) {
    return (
      <NativeSheet Sheet={Sheet} label={label} onClose={onClose}>
        <OrganizeActions {...props} />
      </NativeSheet>
    );
  }
  return (
    <Modal transparent animationType="fade" onRequestClose={onClose}>
      <KeyboardAvoidingView behavior="padding" style={styles.frame}>
        <Backdrop label={t("Close chat organization")} onPress={onClose} />
        <View
          accessibilityViewIsModal
          style={[styles.panel, { backgroundColor: card, paddingBottom: bottom + 16 }]}
        >
          <ScrollView keyboardShouldPersistTaps="handled" style={styles.content}>
            <OrganizeActions {...props} />
          </ScrollView>
        </View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, justifyContent: "flex-end", alignItems: "center" },
  content: { flexGrow: 0 },
  panel: {
    width: "100%",
    maxWidth: 560,
    maxHeight: "82%",
    borderTopLeftRadius: 28,
    borderTopRightRadius: 28,
    paddingTop: 20,
    paddingHorizontal: 16,
  },
});
