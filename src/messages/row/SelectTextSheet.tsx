/** Shows a message as plain text, to select any part of it. */
import { Modal, ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { column } from "@/ui/layout/column";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

interface SheetProps {
  text: string | null;
  onClose: () => void;
}

export function SelectTextSheet({ text, onClose }: SheetProps) {
  const { t } = useI18n();
  const { background, foreground } = useMobileTokens();
  const { top, bottom } = useSafeAreaInsets();
  const page = { backgroundColor: background, paddingTop: top + 12, paddingBottom: bottom };
  return (
    <Modal
      visible={text !== null}
      animationType="slide"
      presentationStyle="pageSheet"
      onRequestClose={onClose}
    >
      <View accessibilityViewIsModal style={[styles.page, page]}>
        <View style={column}>
          <NativeActionButton
            label={t("Done")}
            fill={false}
            style={styles.done}
            onPress={onClose}
          />
        </View>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
          <Text selectable style={[typeScale.body, { color: foreground }]}>
            {text}
          </Text>
        </ScrollView>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  done: { alignSelf: "flex-end", marginHorizontal: 20 },
  content: { ...column, padding: 20 },
});
