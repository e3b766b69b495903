/** Connects outside apps and tools to the space, and shows the plugins that bots can get. */
import { type ReactNode, useEffect, useState } from "react";
import { Keyboard, StyleSheet, View } from "react-native";
import { usePlaceKey } from "@/client/server/usePlaceKey";
import { catalogItemAccounts, catalogItemKey } from "@/shared/apps/appCatalog";
import { PageError } from "@/ui/layout/PageMessages";
import { PageFrame } from "@/ui/layout/SettingsPage";
import { useMarketplace } from "../plugins/useMarketplace";
import type { Adding } from "./AddCustomMenu";
import { AddSource } from "./AddSource";
import { AppBrowser } from "./AppBrowser";
import { AppDetail } from "./AppDetail";
import { ImportPage } from "./ImportPlugin";
import { useAccounts } from "./useAccounts";
import { useApps } from "./useApps";
import { useConnectApp } from "./useConnectApp";
import { useOpenApp } from "./useOpenApp";
import { useToolServers } from "./useToolServers";

/** Each space has its own apps: nothing of one is left when the user goes to another. */
export const Integrations = () => <IntegrationsPage key={usePlaceKey()} />;

function IntegrationsPage() {
  const tools = useToolServers();
  const apps = useApps();
  const market = useMarketplace();
  const accounts = useAccounts(apps);
  const { connections, reload, updateAccount } = apps;
  const connection = useConnectApp({ connections, reload, onConnected: updateAccount });
  const { connecting, connect } = connection;
  const { app, open, close } = useOpenApp(apps.catalog);
  const [adding, setAdding] = useState<Adding>();
  const [address, setAddress] = useState("");
  const closeAdding = () => setAdding(undefined);

  const retry = () => {
    for (const each of [connection, accounts, tools]) each.clearError();
    for (const each of [apps, tools, market]) void each.reload();
  };
  const error = connection.error ?? accounts.error ?? apps.error ?? tools.error;
  const failure = <PageError onRetry={retry}>{error}</PageError>;

  const cover = () => {
    if (adding === "github") {
      return <ImportPage address={address} onChange={setAddress} onClose={closeAdding} />;
    }
    if (adding) {
      const onAdded = (serverId?: string) => {
        closeAdding();
        if (serverId) void tools.authorizeMcp(serverId);
      };
      const { installs } = tools;
      return (
        <AddSource kind={adding} installs={installs} onAdded={onAdded} onClose={closeAdding} />
      );
    }
    if (!app) return undefined;
    return (
      <AppDetail
        key={catalogItemKey(app)}
        app={app}
        accounts={catalogItemAccounts(connections, app)}
        actions={accounts}
        connecting={connecting === catalogItemKey(app)}
        onConnect={() => void connect(app)}
        onClose={close}
      >
        {failure}
      </AppDetail>
    );
  };
  return (
    <Coverable cover={cover()}>
      <PageFrame>
        {failure}
        <AppBrowser
          apps={apps}
          market={market}
          tools={tools}
          actions={{
            connections,
            connecting,
            connect: (item) => void connect(item),
            openDetail: open,
          }}
          onRetry={retry}
          onAdd={setAdding}
        />
      </PageFrame>
    </Coverable>
  );
}

interface CoverableProps {
  cover: ReactNode;
  children: ReactNode;
}

/** What lies behind stays as it is, with the search and the place in the list. */
function Coverable({ cover, children }: CoverableProps) {
  const isCovered = cover !== undefined;
  useEffect(() => {
    if (isCovered) Keyboard.dismiss();
  }, [isCovered]);
  return (
    <View style={styles.page}>
      <View
        aria-hidden={isCovered}
        importantForAccessibility={isCovered ? "no-hide-descendants" : "auto"}
        style={styles.page}
      >
        {children}
      </View>
      {isCovered && <View style={StyleSheet.absoluteFill}>{cover}</View>}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
