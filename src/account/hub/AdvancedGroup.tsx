/** What the app loads by itself. */
import { useState, useSyncExternalStore } from "react";
import {
  getCachedRemoteImagesEnabled,
  getCachedResponseStreamingEnabled,
  setRemoteImagesPreference,
  setResponseStreamingPreference,
  subscribeRemoteImages,
  subscribeResponseStreaming,
} from "@/client/preferences/appPreferences";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup, SettingsRow, SettingsSwitch } from "@/ui/controls/SettingsGroup";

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
        aria-expanded={isOpen}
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
