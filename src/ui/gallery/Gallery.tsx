/**
 * Every control in every state, on one page, to look at while building: in light and dark, in each
 * language, and with large text (`?fontScale=1.5`). Only in development.
 */
import { Stack } from "expo-router";
import { ScrollView, StyleSheet, View } from "react-native";
import { setUiLocale } from "@/i18n/localeChoice";
import { UI_LOCALE_LABELS, UI_LOCALES } from "@/i18n/uiLocales";
import { useI18n } from "@/i18n/useI18n";
import { MenuPicker } from "../controls/MenuPicker";
import { NativeSegmentedControl } from "../controls/NativeSegmentedControl";
import { SettingsGroup } from "../controls/SettingsGroup";
import { getCachedAppearancePreference, setAppearancePreference } from "../theme/appearanceStore";
import { native, useMobileTokens } from "../theme/useTheme";
import { BotSamples } from "./BotSamples";
import { BrandSamples } from "./BrandSamples";
import { ButtonSamples } from "./ButtonSamples";
import { ChoiceSamples } from "./ChoiceSamples";
import { ColorSamples } from "./ColorSamples";
import { DialogSamples } from "./DialogSamples";
import { FrameSamples } from "./FrameSamples";
import { SettingsSamples } from "./SettingsSamples";

export default function Gallery() {
  const { t, locale } = useI18n();
  useMobileTokens();
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={{ backgroundColor: native.groupedPage }}
      contentContainerStyle={styles.page}
    >
      <Stack.Screen options={{ title: "Gallery" }} />
      <View style={styles.column}>
        <NativeSegmentedControl
          accessibilityLabel={t("Appearance")}
          value={getCachedAppearancePreference()}
          onChange={setAppearancePreference}
          options={[
            { value: "system", label: t("System") },
            { value: "light", label: t("Light") },
            { value: "dark", label: t("Dark") },
          ]}
        />
        <SettingsGroup>
          <MenuPicker
            label={t("Language")}
            choices={UI_LOCALES.map((key) => ({ key, label: UI_LOCALE_LABELS[key] }))}
            value={locale}
            onChange={setUiLocale}
          />
        </SettingsGroup>
        <SettingsSamples />
        <ButtonSamples />
        <ChoiceSamples />
        <DialogSamples />
        <BotSamples />
        <BrandSamples />
        <FrameSamples />
        <ColorSamples />
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { padding: 16, paddingBottom: 64, alignItems: "center" },
  column: { width: "100%", maxWidth: 640, gap: 32 },
});
