/** What is connected and installed, and below it everything that could be. */
import { useMemo, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { rpc } from "@/client/rpc/rpc";
import { useLoaded } from "@/client/useLoaded";
import { useI18n } from "@/i18n/useI18n";
import { catalogItemAccounts, catalogItemKey } from "@/shared/apps/appCatalog";
import { OTHER_PLUGINS, type PluginCategory } from "@/shared/plugins/pluginCategories";
import { MenuPicker } from "@/ui/controls/MenuPicker";
import { SearchField } from "@/ui/controls/SearchField";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useBackButton } from "@/ui/navigation/useBackButton";
import { AddCustomMenu, type Adding } from "./AddCustomMenu";
import { AppDetail } from "./AppDetail";
import { Catalogue } from "./Catalogue";
import { CatalogueSkeleton } from "./CatalogueSkeleton";
import { indexCatalogue, NO_WISH, type Wish } from "./catalogue";
import { categoryLabel } from "./categoryLabels";
import { InstalledTools } from "./InstalledTools";
import { useAccounts } from "./useAccounts";
import { useApps } from "./useApps";
import { useConnectApp } from "./useConnectApp";
import { useOpenApp } from "./useOpenApp";
import type { ToolServers } from "./useToolServers";

interface Props {
  tools: ToolServers;
  onAdd: (kind: Adding) => void;
}

const NONE: never[] = [];

export function AppBrowser({ tools, onAdd }: Props) {
  const loaded = useApps(tools.count);
  const { catalog = NONE, connections = NONE } = loaded.apps ?? {};
  const accounts = useAccounts(loaded);
  const connection = useConnectApp({
    connections,
    reload: loaded.reload,
    onConnected: loaded.updateAccount,
  });
  const { connecting, connect } = connection;
  const { app, open, close } = useOpenApp(loaded.apps?.catalog);
  useBackButton(app !== undefined, close);

  const market = useLoaded(() => rpc("marketplace/catalog", {}));
  const entries = market.data?.entries ?? NONE;
  const index = useMemo(() => indexCatalogue(catalog, entries), [catalog, entries]);
  const [wish, setWish] = useState(NO_WISH);
  const place = useRef(0);

  const error = connection.error ?? accounts.error ?? loaded.error;
  const retry = () => {
    connection.clearError();
    accounts.clearError();
    void loaded.reload();
  };
  const failure = <PageError onRetry={retry}>{error}</PageError>;
  // The tools stand above the catalogue, and would push it away.
  const isToolRoomKnown = tools.isSettled || loaded.toolRoom !== undefined;
  if (app) {
    return (
      <SettingsPage key={catalogItemKey(app)}>
        {failure}
        <AppDetail
          app={app}
          accounts={catalogItemAccounts(connections, app)}
          actions={accounts}
          connecting={connecting === catalogItemKey(app)}
          onConnect={() => void connect(app)}
          onClose={close}
        />
      </SettingsPage>
    );
  }
  return (
    <SettingsPage key="catalogue" place={place}>
      <Filters
        wish={wish}
        onWish={setWish}
        categories={index.categories}
        areCategoriesKnown={market.data !== undefined}
        onAdd={onAdd}
      />
      <InstalledTools tools={tools} entries={entries} wish={wish} room={loaded.toolRoom} />
      {failure}
      {loaded.apps && isToolRoomKnown ? (
        <Catalogue
          index={index}
          wish={wish}
          onWish={(change) => setWish({ ...wish, ...change })}
          market={market}
          tools={tools}
          actions={{
            connections,
            pluginForApp: index.pluginForApp,
            connecting,
            connect: (item) => void connect(item),
            openDetail: open,
          }}
        />
      ) : (
        !error && <CatalogueSkeleton />
      )}
    </SettingsPage>
  );
}

interface FilterProps {
  wish: Wish;
  onWish: (wish: Wish) => void;
  categories: readonly PluginCategory[];
  areCategoriesKnown: boolean;
  onAdd: (kind: Adding) => void;
}

/** Each new wish begins with the first page. */
function Filters(props: FilterProps) {
  const { wish, onWish, categories, areCategoriesKnown, onAdd } = props;
  const { t } = useI18n();
  const { query, category } = wish;
  const choices: (PluginCategory | typeof OTHER_PLUGINS)[] = [...categories];
  if (category === OTHER_PLUGINS) choices.push(OTHER_PLUGINS);
  return (
    <View>
      <View style={styles.top}>
        <SearchField
          label={t("Search apps")}
          value={query}
          onChange={(text) => onWish({ ...NO_WISH, query: text, category })}
        />
        <AddCustomMenu onChoose={onAdd} />
      </View>
      {(categories.length >= 2 || category !== "" || !areCategoriesKnown) && (
        <View style={styles.categories}>
          <MenuPicker
            plain
            showLabel={false}
            label={t("Category")}
            choices={[
              { key: "", label: t("All") },
              ...choices.map((key) => ({ key, label: t(categoryLabel(key)) })),
            ]}
            value={category}
            onChange={(key) => onWish({ ...NO_WISH, query, category: key })}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: "row", alignItems: "center", gap: 8 },
  // The row is high to be touched, and needs no more room around it.
  categories: { paddingHorizontal: 16, marginTop: 8, marginBottom: -12 },
});
