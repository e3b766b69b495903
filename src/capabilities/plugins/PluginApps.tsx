/** The tool servers of a plugin, with their sign-in, or the app that it belongs to. */
import { StyleSheet, Text, View } from "react-native";
import type { McpServer } from "@/contract/integrations/mcpServers";
import { useI18n } from "@/i18n/useI18n";
import { mcpServerReady } from "@/shared/plugins/installedPlugins";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { serverTitle } from "./pluginView";
import type { OpenPlugin } from "./usePlugin";

/**
 * Shows one of three lists. A managed plugin is a single connector row. Otherwise the installed
 * servers come with their buttons, and while there are none, the servers that the plugin's info
 * names appear as plain rows with name and endpoint.
 */
export function PluginApps({ plugin }: { plugin: OpenPlugin }) {
  const { t } = useI18n();
  const { isManaged, isAppConnected, info, name, servers } = plugin;
  // Stays empty while the info is unknown, so the group then counts 0 unless the plugin is
  // managed.
  const offered = info?.mcpServers ?? [];
  // The number comes from the info even when installed servers are listed: two servers named there
  // give "Apps 2".
  const count = isManaged ? 1 : offered.length;
  return (
    <SettingsGroup label={`${t("Apps")} ${count}`}>
      {isManaged ? (
        <SettingsRow
          title={name}
          detail={t("Connector")}
          leading={<Plug />}
          trailing={isAppConnected && <ConnectedMark />}
        />
      ) : servers.length > 0 ? (
        servers.map((server) => <ServerRow key={server.id} server={server} plugin={plugin} />)
      ) : (
        offered.map((server) => (
          <SettingsRow
            key={server.name}
            title={server.name}
            detail={server.endpoint}
            leading={<Plug />}
          />
        ))
      )}
    </SettingsGroup>
  );
}

/**
 * Leads the rows of connectors and servers alike, so that the group looks the same before and
 * after installing.
 */
function Plug() {
  useMobileTokens();
  return <NativeSymbol android="flash-outline" size={15} color={native.secondaryLabel} />;
}

/**
 * The symbol alone says nothing to a screen reader, so the view around it is one accessible image
 * with a label.
 */
function ConnectedMark() {
  const { t } = useI18n();
  const { success } = useMobileTokens();
  return (
    <View accessible accessibilityRole="image" accessibilityLabel={t("Connected")}>
      <NativeSymbol android="checkmark-circle" size={16} color={success} />
    </View>
  );
}

/**
 * An installed server with up to two things below it: a sign-in button, and either a note that the
 * bot has it or a button that assigns it. A ready server on a screen without a bot has neither, so
 * the whole line of actions is left out and adds no padding.
 */
function ServerRow({ server, plugin }: { server: McpServer; plugin: OpenPlugin }) {
  const { t } = useI18n();
  // One busy value covers the whole plugin. The row whose id it holds shows progress on its
  // sign-in button, while a value of any kind disables the buttons of all rows, so a second action
  // can't be started from here meanwhile. An empty botId means that no bot is concerned.
  const { botId, info, busy, serverActions } = plugin;
  const { id, name, endpoint, oauthStatus } = server;
  const isReady = mcpServerReady(server);
  // Not being ready isn't enough: a server that needs no sign-in gets no button for it. The status
  // "reconnect" changes only the wording of the button, not whether it appears.
  const wantsSignIn = !isReady && !serverActions.wantsNoSignIn(server);
  const isInBot = plugin.isInBot(server);
  return (
    <View>
      <SettingsRow
        title={serverTitle(name, info?.name)}
        detail={endpoint ?? undefined}
        accessibilityLabel={name}
        leading={<Plug />}
        trailing={isReady && <ConnectedMark />}
      />
      {(wantsSignIn || botId !== "") && (
        <View style={styles.actions}>
          {wantsSignIn && (
            <NativeActionButton
              label={oauthStatus === "reconnect" ? t("Reconnect") : t("Sign in")}
              accessibilityLabel={
                oauthStatus === "reconnect" ? undefined : t("Sign in to {name}", { name })
              }
              prominence="secondary"
              fill={false}
              size="compact"
              busy={busy === id}
              disabled={busy !== undefined}
              onPress={() => void serverActions.signIn(server)}
            />
          )}
          {botId !== "" && isInBot && (
            <Text style={[typeScale.caption, { color: native.secondaryLabel }]}>
              {t("In this bot")}
            </Text>
          )}
          {botId !== "" && !isInBot && (
            <NativeActionButton
              label={t("Use in this bot")}
              prominence="secondary"
              fill={false}
              size="compact"
              disabled={busy !== undefined}
              onPress={() => void serverActions.assign(server, botId)}
            />
          )}
        </View>
      )}
    </View>
  );
}

/**
 * Actions wrap onto another line when a long translation leaves too little width. The wider start
 * padding sets them in from the edge of the row above.
 */
const styles = StyleSheet.create({
  actions: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    gap: 12,
    paddingStart: 43,
    paddingEnd: 16,
    paddingBottom: 14,
  },
});
