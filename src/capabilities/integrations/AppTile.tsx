import type { Connection, ConnectionCatalogItem } from "@/contract/integrations/connections";
import { useI18n } from "@/i18n/useI18n";
import { catalogItemKey, isCatalogItemConnected } from "@/shared/apps/appCatalog";
import type { MarketplaceEntry } from "@/shared/plugins/marketplaceEntry";
import { managedPluginParams } from "@/shared/plugins/pluginLinks";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { openPlugin } from "../plugins/openPlugin";
import { AppCard } from "./AppCard";
import { ConnectorIcon, ICON_SIZE } from "./ConnectorIcon";
import type { Tile } from "./catalogue";

export interface TileActions {
  connections: readonly Connection[];
  /** Plugins by the key of the app to which they add skills. */
  pluginForApp: ReadonlyMap<string, MarketplaceEntry>;
  /** The key of the app that is being connected. */
  connecting: string | undefined;
  connect: (app: ConnectionCatalogItem) => void;
  openDetail: (app: ConnectionCatalogItem) => void;
}

/** An app of the catalog, with the one thing to do with it. */
export function AppTile({ app, title, actions }: Tile & { actions: TileActions }) {
  const { t } = useI18n();
  const { connections, pluginForApp, connecting, connect, openDetail } = actions;
  const key = catalogItemKey(app);
  const isConnected = isCatalogItemConnected(connections, app);
  const plugin = pluginForApp.get(key);
  const open = plugin
    ? () => openPlugin(managedPluginParams(plugin, app))
    : isConnected
      ? () => openDetail(app)
      : undefined;
  const isConnecting = connecting === key;
  return (
    <AppCard
      icon={<ConnectorIcon name={title} logo={app.logo} size={ICON_SIZE} />}
      title={title}
      onPress={open}
    >
      <NativeActionButton
        label={isConnecting ? t("Working…") : isConnected ? t("Added") : t("Add")}
        accessibilityLabel={isConnected ? t("Added") : t("Add {name}", { name: title })}
        about={isConnected ? title : undefined}
        prominence={isConnected ? "quiet" : "secondary"}
        fill={false}
        size="compact"
        disabled={isConnecting}
        onPress={() => (isConnected ? openDetail(app) : connect(app))}
      />
    </AppCard>
  );
}
