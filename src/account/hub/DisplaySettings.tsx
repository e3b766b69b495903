/** How the app looks on this device, and what it loads by itself. */
import { useState, useSyncExternalStore } from "react";
import { StyleSheet, View } from "react-native";
import {
  getCachedRemoteImagesEnabled,
  getCachedResponseStreamingEnabled,
  setRemoteImagesPreference,
  setResponseStreamingPreference,
  subscribeRemoteImages,
  subscribeResponseStreaming,
} from "@/client/preferences/appPreferences";
import { useI18n } from "@/i18n/useI18n";
import { NativeSegmentedControl } from "@/ui/controls/NativeSegmentedControl";
import {
  SettingsGroup,
  SettingsLabel,
  SettingsRow,
  SettingsSwitch,
} from "@/ui/controls/SettingsGroup";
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

export function AdvancedGroup() {
  const { t } = useI18n();
  const [isOpen, setOpen] = useState(false);
  const streams = useSyncExternalStore(
    subscribeResponseStreaming,
    getCachedResponseStreamingEnabled,
  );
  const loadsImages = useSyncExternalStore(subscribeRemoteImages, getCachedRemoteImagesEnabled);
  return (
    <SettingsGroup>
      <SettingsRow
        title={t("Advanced")}
        accessibilityState={{ expanded: isOpen }}
        chevron={isOpen ? "down" : "right"}
        onPress={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <SettingsSwitch
          label={t("Stream replies")}
          value={streams}
          onChange={(on) => void setResponseStreamingPreference(on ? "on" : "off")}
        />
      )}
      {isOpen && (
        <SettingsSwitch
          label={t("Load web images automatically")}
          value={loadsImages}
          onChange={(on) => void setRemoteImagesPreference(on ? "on" : "off")}
        />
      )}
    </SettingsGroup>
  );
}

const styles = StyleSheet.create({ section: { gap: 6 } });
