/** Stands above the oldest message while there are older ones. */
import { ActivityIndicator, Pressable, StyleSheet, Text } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useThemedStyles } from "@/ui/theme/useTheme";

export function LoadEarlierButton({ loading, onPress }: { loading: boolean; onPress: () => void }) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const label = t("Load earlier messages");
  return (
    <Pressable
      accessibilityRole="button"
      // Android would only say that it is busy, and go on saying so.
      accessibilityLabel={label}
      aria-busy={loading}
      disabled={loading}
      onPress={onPress}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      {loading && (
        <ActivityIndicator
          accessibilityLabel={t("Loading…")}
          color={styles.label.color}
          size="small"
          style={styles.spinner}
        />
      )}
      <Text style={styles.label}>{label}</Text>
    </Pressable>
  );
}

const createStyles = () =>
  StyleSheet.create({
    button: {
      flexDirection: "row",
      alignSelf: "center",
      alignItems: "center",
      justifyContent: "center",
      minHeight: 44,
      paddingHorizontal: 36,
    },
    // Beside the words, which stay where they are.
    spinner: { position: "absolute", start: 8 },
    pressed: { opacity: 0.6 },
    label: { color: mobileTokens().mutedForeground, fontSize: 13, lineHeight: 18 },
  });
