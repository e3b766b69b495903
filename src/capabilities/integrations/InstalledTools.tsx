/** What is installed besides the apps of the catalog: plugins, tool servers and interfaces. */
import { StyleSheet, View } from "react-native";
import type { McpServer } from "@/contract/integrations/mcpServers";
import { useI18n } from "@/i18n/useI18n";
import type { MarketplaceEntry } from "@/shared/plugins/marketplaceEntry";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsLabel } from "@/ui/controls/SettingsGroup";
import { LateGroups } from "@/ui/layout/LateGroups";
import { confirm } from "@/ui/sheets/confirm";
import { openPlugin } from "../plugins/openPlugin";
import { AppCard } from "./AppCard";
import { ConnectorIcon, ICON_SIZE } from "./ConnectorIcon";
import { isFiltering, type Wish } from "./catalogue";
import { PluginCard } from "./PluginCard";
import {
  type ConnectorPlugin,
  connectorPlugins,
  matchingServers,
  serverStatus,
  type ToolSource,
  toolSources,
  wantsSignIn,
} from "./toolServers";
import type { ToolServers } from "./useToolServers";

interface Props {
  tools: ToolServers;
  entries: readonly MarketplaceEntry[];
  wish: Wish;
}

/** A search finds the tool servers among them. */
export const InstalledTools = ({ wish, ...all }: Props) =>
  isFiltering(wish) ? <FoundServers tools={all.tools} wish={wish} /> : <AllTools {...all} />;

function FoundServers({ tools, wish }: Pick<Props, "tools" | "wish">) {
  const found = matchingServers(tools.saved, wish);
  if (found.length === 0) return null;
  return (
    <View style={styles.section}>
      {found.map((server) => (
        <ServerCard key={server.id} server={server} tools={tools} />
      ))}
    </View>
  );
}

function AllTools({ tools, entries }: Omit<Props, "wish">) {
  const { t } = useI18n();
  const { servers, saved, installs = [] } = tools;
  const plugins = connectorPlugins(installs, servers, entries);
  const sources = toolSources(installs);
  return (
    <LateGroups>
      {plugins.length + saved.length + sources.length > 0 && (
        <View style={styles.section}>
          <SettingsLabel>{t("Apps")}</SettingsLabel>
          {plugins.map((plugin) => (
            <InstalledPlugin key={plugin.id} plugin={plugin} />
          ))}
          {saved.map((server) => (
            <ServerCard key={server.id} server={server} tools={tools} />
          ))}
          {sources.map((source) => (
            <SourceCard key={source.id} source={source} tools={tools} />
          ))}
        </View>
      )}
    </LateGroups>
  );
}

function InstalledPlugin({ plugin }: { plugin: ConnectorPlugin }) {
  const { t } = useI18n();
  const { params, servers, ready } = plugin;
  return (
    <PluginCard
      plugin={params}
      detail={servers === 1 ? t("1 connector") : t("{count} connectors", { count: servers })}
    >
      {!ready && (
        <NativeActionButton
          label={t("Sign in")}
          accessibilityLabel={t("Sign in to {name}", { name: params.name })}
          prominence="secondary"
          fill={false}
          size="compact"
          onPress={() => openPlugin(params)}
        />
      )}
    </PluginCard>
  );
}

function ServerCard({ server, tools }: { server: McpServer; tools: ToolServers }) {
  const { t } = useI18n();
  const { id, name } = server;
  return (
    <AppCard
      icon={<ConnectorIcon name={name} logo={null} size={ICON_SIZE} />}
      title={name}
      detail={t(serverStatus(server))}
    >
      {wantsSignIn(server) && (
        <NativeActionButton
          label={t("Connect OAuth")}
          prominence="secondary"
          fill={false}
          size="compact"
          busy={tools.signingIn === id}
          onPress={() => void tools.authorizeMcp(id)}
        />
      )}
    </AppCard>
  );
}

function SourceCard({ source, tools }: { source: ToolSource; tools: ToolServers }) {
  const { t } = useI18n();
  const { id, name, kind } = source;
  const { removing, removeSource } = tools;
  const remove = () => {
    const message = t("Bots can no longer use its tools.");
    confirm({ title: t("Remove {name}?", { name }), message, action: t("Remove") }, () =>
      removeSource(id),
    );
  };
  return (
    <AppCard
      icon={<ConnectorIcon name={name} logo={null} size={ICON_SIZE} />}
      title={name}
      detail={kind}
    >
      <NativeActionButton
        label={removing === id ? t("Removing…") : t("Remove")}
        accessibilityLabel={t("Remove {name}", { name })}
        prominence="destructive"
        fill={false}
        size="compact"
        disabled={removing !== undefined}
        onPress={remove}
      />
    </AppCard>
  );
}

const styles = StyleSheet.create({ section: { gap: 8 } });
