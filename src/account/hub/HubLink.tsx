import { type Href, router } from "expo-router";
import { CountBadge } from "@/ui/controls/CountBadge";
import { SettingsRow } from "@/ui/controls/SettingsGroup";
import { isSettingsLink, openFromSettingsSheet } from "@/ui/navigation/settingsSheet";

interface Props {
  title: string;
  value?: string | undefined;
  /** What somebody should see there soon, as a number and in words. */
  news?: { count: number; label: string };
  href: Extract<Href, string>;
  disabled?: boolean;
}

/** A row that leads to another screen. Those that are no settings close the sheet first. */
export function HubLink({ title, value, news, href, disabled }: Props) {
  const open = () =>
    isSettingsLink(href) ? router.push(href) : openFromSettingsSheet(router, href);
  return (
    <SettingsRow
      title={title}
      value={value}
      accessibilityLabel={title}
      accessibilityValue={{ text: news?.count ? news.label : value }}
      trailing={news && <CountBadge {...news} />}
      chevron="right"
      disabled={disabled}
      onPress={open}
    />
  );
}
