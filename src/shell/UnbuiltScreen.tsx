/** Stands where a screen will be, says so, and leads back. */
import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

export function UnbuiltScreen() {
  const { t } = useI18n();
  const { background } = useMobileTokens();
  return (
    <View style={[styles.page, { backgroundColor: background }]}>
      <Text accessibilityRole="header" style={[typeScale.headline, { color: native.label }]}>
        {t("This screen is not here yet")}
      </Text>
      <NativeActionButton
        label={t("Back")}
        prominence="secondary"
        fill={false}
        style={styles.button}
        onPress={() => (router.canGoBack() ? router.back() : router.replace("/"))}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24, gap: 20 },
  button: { alignSelf: "center" },
});
