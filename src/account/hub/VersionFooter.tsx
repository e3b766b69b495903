import { StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { AppMark } from "@/ui/brand/AppMark";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { formatUpdateLabel, nativeVersion, runningUpdate } from "../info/appVersion";

export function VersionFooter() {
  useI18n();
  const { mutedForeground } = useMobileTokens();
  const lines = [nativeVersion(), formatUpdateLabel(runningUpdate())].filter(Boolean);
  return (
    <View style={styles.footer}>
      <AppMark />
      <View accessible accessibilityRole="summary" accessibilityLabel={lines.join(". ")}>
        {lines.map((line) => (
          <Text key={line} style={[styles.version, { color: mutedForeground }]}>
            {line}
          </Text>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { alignItems: "center", gap: 8, paddingTop: 12 },
  version: { fontSize: 13, lineHeight: 18, textAlign: "center" },
});
