import type { ReactNode } from "react";
import { useI18n } from "@/i18n/useI18n";
import type { PluginParams } from "@/shared/plugins/pluginLinks";
import { Chevron } from "@/ui/controls/NativeSymbol";
import { openPlugin } from "../plugins/openPlugin";
import { AppCard } from "./AppCard";
import { ICON_SIZE } from "./ConnectorIcon";
import { PluginIcon } from "./PluginIcon";

interface Props {
  plugin: PluginParams;
  detail?: string | undefined;
  isAdded?: boolean;
  /** Opens the plugin for the sake of its skills. */
  skillsOnly?: boolean;
  children?: ReactNode;
}

/** A plugin in a list. It opens a screen of its own. */
export function PluginCard({ plugin, detail, isAdded = false, skillsOnly, children }: Props) {
  const { t } = useI18n();
  const { name, description, logo, site } = plugin;
  return (
    <AppCard
      icon={<PluginIcon name={name} logo={logo} site={site} size={ICON_SIZE} />}
      title={name}
      detail={detail ?? description}
      value={isAdded ? t("Added") : undefined}
      mark={!isAdded && !children && <Chevron />}
      onPress={() => openPlugin(plugin, { skillsOnly })}
    >
      {children}
    </AppCard>
  );
}
