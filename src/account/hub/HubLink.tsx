import { type Href, router } from "expo-router";
import { SettingsRow } from "@/ui/controls/SettingsGroup";
import { isSettingsLink, openFromSettingsSheet } from "@/ui/navigation/settingsSheet";

interface Props {
  title: string;
  value?: string | undefined;
  href: Extract<Href, string>;
  disabled?: boolean;
}

/** A row that leads to another screen. Those that are no settings close the sheet first. */
export function HubLink({ title, value, href, disabled }: Props) {
  const open = () =>
    isSettingsLink(href) ? router.push(href) : openFromSettingsSheet(router, href);
  return (
    <SettingsRow
      title={title}
      value={value}
      accessibilityLabel={title}
      accessibilityValue={{ text: value }}
      chevron="right"
      disabled={disabled}
      onPress={open}
    />
  );
}
