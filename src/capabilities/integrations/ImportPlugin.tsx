/** Looks at a plugin in a repository. Nothing is installed before it has been seen. */
import { useI18n } from "@/i18n/useI18n";
import { gitImportParams } from "@/shared/plugins/pluginLinks";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useBackButton } from "@/ui/navigation/useBackButton";
import { openPlugin } from "../plugins/openPlugin";
import { BackLink } from "./BackLink";

interface Props {
  address: string;
  onChange: (address: string) => void;
  /** Offers only the plugin's skills. */
  skillsOnly?: boolean;
}

export function ImportPlugin({ address, onChange, skillsOnly = false }: Props) {
  const { t } = useI18n();
  const preview = () => openPlugin(gitImportParams(address), { skillsOnly });
  return (
    <>
      <SettingsGroup>
        <SettingsInputRow
          accessibilityLabel={t("Plugin GitHub URL")}
          placeholder="https://github.com/owner/plugin"
          autoCapitalize="none"
          autoCorrect={false}
          keyboardType="url"
          maxLength={2048}
          autoFocus={skillsOnly}
          value={address}
          onChangeText={onChange}
        />
      </SettingsGroup>
      <NativeActionButton
        label={t("Preview")}
        prominence="secondary"
        disabled={!address.trim()}
        onPress={preview}
      />
    </>
  );
}

/** Covers the apps. The address stays until they are left. */
export function ImportPage({ onClose, ...plugin }: Props & { onClose: () => void }) {
  useBackButton(true, onClose);
  return (
    <SettingsPage>
      <BackLink onPress={onClose} />
      <ImportPlugin {...plugin} />
    </SettingsPage>
  );
}
