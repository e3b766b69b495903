import { useSyncExternalStore } from "react";
import { StyleSheet, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { NativeSegmentedControl } from "@/ui/controls/NativeSegmentedControl";
import { SettingsLabel } from "@/ui/controls/SettingsGroup";
import {
  getCachedAppearancePreference,
  setAppearancePreference,
  subscribeAppearance,
} from "@/ui/theme/appearanceStore";

export function AppearanceSection() {
  const { t } = useI18n();
  const appearance = useSyncExternalStore(subscribeAppearance, getCachedAppearancePreference);
  return (
    <View accessibilityLabel={t("Appearance")} style={styles.section}>
      <SettingsLabel>{t("Appearance")}</SettingsLabel>
      <NativeSegmentedControl
        accessibilityLabel={t("Appearance")}
        options={[
          { value: "system", label: t("System") },
          { value: "light", label: t("Light") },
          { value: "dark", label: t("Dark") },
        ]}
        value={appearance}
        onChange={(next) => void setAppearancePreference(next)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: 6 } });
