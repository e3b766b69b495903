/** The page on which secrets are typed: its bar with "Cancel" and the button that sends them. */
import type { ReactNode } from "react";
import { Modal, ScrollView, StyleSheet, Text, View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { ErrorText } from "@/ui/controls/ErrorText";
import { column } from "@/ui/layout/column";
import { SheetBar } from "@/ui/sheets/SheetBar";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

interface Props {
  title: string;
  detail?: ReactNode;
  submitLabel: string;
  ready: boolean;
  busy: boolean;
  error: string | undefined;
  /** Whether the sheet can be left while it sends. */
  cancelWhileBusy?: boolean;
  onShow?: () => void;
  onCancel: () => void;
  onSubmit: () => void;
  children: ReactNode;
}

export function SecretSheet(props: Props) {
  const { title, detail, submitLabel, ready, busy, error, cancelWhileBusy = false } = props;
  const { background, foreground, mutedForeground } = useMobileTokens();
  const { top, bottom } = useSafeAreaInsets();
  const canCancel = cancelWhileBusy || !busy;
  const cancel = () => {
    if (canCancel) props.onCancel();
  };
  return (
    <Modal
      visible
      animationType="slide"
      presentationStyle="pageSheet"
      onShow={props.onShow}
      onRequestClose={cancel}
    >
      <KeyboardAvoidingView
        accessibilityViewIsModal
        behavior="padding"
        style={[styles.page, { backgroundColor: background, paddingTop: top + 12 }]}
      >
        <SheetBar
          submitLabel={submitLabel}
          ready={ready}
          busy={busy}
          canCancel={canCancel}
          onCancel={cancel}
          onSubmit={props.onSubmit}
        />
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.content, { paddingBottom: bottom + 20 }]}
        >
          <View style={styles.titles}>
            <Text
              accessibilityRole="header"
              numberOfLines={2}
              style={[typeScale.headline, { color: foreground }]}
            >
              {title}
            </Text>
            {detail ? (
              <Text style={[typeScale.secondary, { color: mutedForeground }]}>{detail}</Text>
            ) : null}
          </View>
          {props.children}
          <ErrorText>{error}</ErrorText>
        </ScrollView>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { ...column, padding: 16, gap: 16 },
  titles: { gap: 4 },
});
