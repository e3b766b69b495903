/** What is connected and installed, and below it everything that could be. */
import { useMemo, useRef, useState } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { openWebPage } from "@/client/openWebPage";
import { isAnswered } from "@/client/screen/useLoaded";
import { SUBMIT_PLUGIN_URL } from "@/contract/integrations/integrationValues";
import { useI18n } from "@/i18n/useI18n";
import { EMPTY_PLUGIN_CATALOG_MESSAGE } from "@/shared/apps/appCatalog";
import { OTHER_PLUGINS, type PluginCategory } from "@/shared/plugins/pluginCategories";
import { MenuPicker } from "@/ui/controls/MenuPicker";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SearchField } from "@/ui/controls/SearchField";
import { SettingsFooter } from "@/ui/controls/SettingsGroup";
import { column } from "@/ui/layout/column";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { LoadFailure, LoadingIndicator } from "@/ui/layout/LoadState";
import type { useMarketplace } from "../plugins/useMarketplace";
import { AddCustomMenu, type Adding } from "./AddCustomMenu";
import { useCardColumns } from "./AppCard";
import type { TileActions } from "./AppTile";
import { CatalogueRow } from "./CatalogueRow";
import { CatalogueSkeleton } from "./CatalogueSkeleton";
import {
  catalogueRows,
  indexCatalogue,
  isFiltering,
  NO_WISH,
  searchCatalogue,
  type Wish,
} from "./catalogue";
import { categoryLabel } from "./categoryLabels";
import { InstalledTools } from "./InstalledTools";
import { matchingServers } from "./toolServers";
import type { useApps } from "./useApps";
import type { ToolServers } from "./useToolServers";

interface Props {
  apps: ReturnType<typeof useApps>;
  market: ReturnType<typeof useMarketplace>;
  tools: ToolServers;
  actions: Omit<TileActions, "pluginForApp">;
  onRetry: () => void;
  onAdd: (kind: Adding) => void;
}

const NONE: never[] = [];

export function AppBrowser({ apps, market, tools, actions, onRetry, onAdd }: Props) {
  const { t } = useI18n();
  const { bottom } = useSafeAreaInsets();
  const columns = useCardColumns();
  const list = useRef<FlatList>(null);
  const { catalog } = apps;
  const { data: entries = NONE, isPartial } = market;
  const index = useMemo(() => indexCatalogue(catalog ?? NONE, entries), [catalog, entries]);
  const [wish, setWish] = useState(NO_WISH);
  const found = searchCatalogue(index, wish, (category) => t(categoryLabel(category)));
  const plugins = tools.installs?.filter(({ kind }) => kind === "plugin");
  const installed = new Set(plugins?.map(({ source }) => source));

  const isShown = catalog !== undefined;
  const isLoading = !isAnswered(market);
  const isEmpty =
    isFiltering(wish) && found.isEmpty && matchingServers(tools.saved, wish).length === 0;
  const change = (part: Partial<Wish>) => {
    setWish({ ...wish, ...part });
    if (part.category) list.current?.scrollToOffset({ offset: 0, animated: false });
  };
  return (
    <FlatList
      ref={list}
      data={isShown ? catalogueRows(found, wish, columns) : NONE}
      renderItem={({ item }) => (
        <CatalogueRow
          row={item}
          columns={columns}
          installed={installed}
          actions={{ ...actions, pluginForApp: index.pluginForApp }}
          onWish={change}
        />
      )}
      initialNumToRender={12}
      windowSize={3}
      nestedScrollEnabled
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[styles.content, { paddingBottom: bottom + 32 }]}
      ListHeaderComponent={
        <View style={styles.head}>
          <Filters
            wish={wish}
            onWish={setWish}
            categories={index.categories}
            areCategoriesKnown={market.data !== undefined}
            onAdd={onAdd}
          />
          <InstalledTools tools={tools} entries={entries} wish={wish} />
          {!isShown && !apps.error && <CatalogueSkeleton columns={columns} />}
          {isShown && catalog.length === 0 && (
            <SettingsFooter>{t(EMPTY_PLUGIN_CATALOG_MESSAGE)}</SettingsFooter>
          )}
        </View>
      }
      ListFooterComponent={
        isShown ? (
          <View style={styles.foot}>
            {isLoading && <LoadingIndicator />}
            {isEmpty && market.data && (
              <SettingsFooter>{t("No apps match your search.")}</SettingsFooter>
            )}
            <GentleHeight>
              {isPartial && (
                <LoadFailure message={t("Some plugins could not be loaded.")} onRetry={onRetry} />
              )}
            </GentleHeight>
            {!isLoading && (
              <NativeActionButton
                label={t("Submit a plugin")}
                prominence="quiet"
                size="compact"
                style={styles.submit}
                onPress={() => void openWebPage(SUBMIT_PLUGIN_URL).catch(() => {})}
              />
            )}
          </View>
        ) : undefined
      }
    />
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
  content: { ...column, padding: 16, gap: 8 },
  head: { gap: 20, paddingBottom: 12 },
  foot: { gap: 20, paddingTop: 12 },
  submit: { alignSelf: "center" },
  top: { flexDirection: "row", alignItems: "center", gap: 8 },
  // The row is high to be touched, and needs no more room around it.
  categories: { paddingHorizontal: 16, marginTop: 8, marginBottom: -12 },
});
