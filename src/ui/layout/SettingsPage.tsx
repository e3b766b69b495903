import type { ReactNode, Ref } from "react";
import { ScrollView, StyleSheet } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useStackedSettings } from "../controls/textScaling";
import { useMobileTokens } from "../theme/useTheme";
import { useHeaderHeightIfAny, useSideInsets } from "./useSplitView";

/**
 * A page of settings groups, in a column that is easy to read on a wide window. The keyboard and
 * the bars of the system cover nothing of it.
 */
export function SettingsPage({ children, list }: { children: ReactNode; list?: Ref<ScrollView> }) {
  const { background } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  const stacked = useStackedSettings();
  return (
    <KeyboardAvoidingView
      behavior="padding"
      keyboardVerticalOffset={useHeaderHeightIfAny()}
      style={[styles.page, { backgroundColor: background }, useSideInsets()]}
    >
      <ScrollView
        ref={list}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[
          styles.content,
          stacked && styles.narrowMargins,
          { paddingBottom: bottom + 32 },
        ]}
      >
        {children}
      </ScrollView>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { width: "100%", maxWidth: 640, alignSelf: "center", padding: 16, gap: 20 },
  // Large text needs the room.
  narrowMargins: { paddingHorizontal: 8 },
});
