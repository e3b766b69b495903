import type { ReactNode } from "react";
import { ScrollView, StyleSheet } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useStackedSettings } from "@/ui/controls/textScaling";
import { useMobileTokens } from "@/ui/theme/useTheme";

/** A page of settings groups, in a column that is easy to read on a wide window. */
export function SettingsPage({ children }: { children: ReactNode }) {
  const { background } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  const stacked = useStackedSettings();
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={{ backgroundColor: background }}
      contentContainerStyle={[
        styles.content,
        stacked && styles.narrowMargins,
        { paddingBottom: bottom + 32 },
      ]}
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  content: { width: "100%", maxWidth: 640, alignSelf: "center", padding: 16, gap: 20 },
  // Large text needs the room.
  narrowMargins: { paddingHorizontal: 8 },
});
