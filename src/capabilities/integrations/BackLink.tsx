import { Pressable, StyleSheet, Text } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

/** Leads from what has covered the apps back to them. */
export function BackLink({ onPress }: { onPress: () => void }) {
  const { t } = useI18n();
  const { link } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t("Back")}
      onPress={onPress}
      style={styles.link}
    >
      <NativeSymbol android="chevron-back" size={18} color={link} />
      <Text style={[typeScale.body, { color: link }]}>{t("Back")}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  link: {
    alignSelf: "flex-start",
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
    minHeight: 44,
  },
});
