/** Everything that can be connected: apps first, then plugins by what they are for. */
import { StyleSheet, View } from "react-native";
import { openWebPage } from "@/client/openWebPage";
import type { useLoaded } from "@/client/useLoaded";
import { SUBMIT_PLUGIN_URL } from "@/contract/integrations/integrationValues";
import type { ProcedureReply } from "@/contract/procedures/types";
import { useI18n } from "@/i18n/useI18n";
import {
  CONNECTION_CATALOG_PAGE_SIZE,
  catalogItemKey,
  EMPTY_PLUGIN_CATALOG_MESSAGE,
} from "@/shared/apps/appCatalog";
import type { MarketplaceEntry } from "@/shared/plugins/marketplaceEntry";
import { pluginParams } from "@/shared/plugins/pluginLinks";
import { LoadFailure, NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsFooter, SettingsHeading } from "@/ui/controls/SettingsGroup";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { LoadingIndicator } from "@/ui/layout/LoadState";
import { CardGrid } from "./AppCard";
import { AppTile, type TileActions } from "./AppTile";
import {
  type CatalogueIndex,
  isFiltering,
  PLUGIN_PAGE_SIZE,
  searchCatalogue,
  type Tile,
  type Wish,
} from "./catalogue";
import { categoryLabel } from "./categoryLabels";
import { PluginCard } from "./PluginCard";
import { matchingServers } from "./toolServers";
import type { ToolServers } from "./useToolServers";

interface Props {
  index: CatalogueIndex;
  wish: Wish;
  onWish: (change: Partial<Wish>) => void;
  market: Pick<
    ReturnType<typeof useLoaded<ProcedureReply<"marketplace/catalog">>>,
    "data" | "error" | "reload"
  >;
  tools: ToolServers;
  actions: TileActions;
}

export function Catalogue({ index, wish, onWish, market, tools, actions }: Props) {
  const { t } = useI18n();
  const found = searchCatalogue(index, wish, (category) => t(categoryLabel(category)));
  const plugins = tools.installs?.filter(({ kind }) => kind === "plugin");
  const installed = new Set(plugins?.map(({ source }) => source));
  const isLoading = !market.data && !market.error;
  const isPartial = market.error !== undefined || !!market.data?.unavailableRegistries.length;
  const isEmpty =
    isFiltering(wish) && found.isEmpty && matchingServers(tools.saved, wish).length === 0;
  const tiles = (shown: readonly Tile[]) => (
    <CardGrid>
      {shown.map((tile) => (
        <AppTile key={catalogItemKey(tile.app)} {...tile} actions={actions} />
      ))}
    </CardGrid>
  );
  return (
    <>
      {index.catalog.length === 0 && (
        <SettingsFooter>{t(EMPTY_PLUGIN_CATALOG_MESSAGE)}</SettingsFooter>
      )}
      {found.tiles.length > 0 && tiles(found.tiles)}
      {found.hasMoreApps && (
        <ShowMore
          onPress={() => onWish({ appLimit: wish.appLimit + CONNECTION_CATALOG_PAGE_SIZE })}
        />
      )}
      {isEmpty && !isLoading && <SettingsFooter>{t("No apps match your search.")}</SettingsFooter>}
      {isLoading && <LoadingIndicator />}
      {found.categoryTiles.length > 0 && tiles(found.categoryTiles)}
      {found.plugins.length > 0 && <Plugins entries={found.plugins} installed={installed} />}
      {found.hasMorePlugins && (
        <ShowMore onPress={() => onWish({ pluginLimit: wish.pluginLimit + PLUGIN_PAGE_SIZE })} />
      )}
      {found.sections.map(({ category, plugins, hasMore }) => (
        <View key={category} style={styles.section}>
          <SettingsHeading label={t(categoryLabel(category))}>
            {hasMore && (
              <NativeActionButton
                label={t("View all")}
                accessibilityLabel={t("View all: {name}", { name: t(categoryLabel(category)) })}
                variant="text"
                onPress={() => onWish({ category, pluginLimit: PLUGIN_PAGE_SIZE })}
              />
            )}
          </SettingsHeading>
          <Plugins entries={plugins} installed={installed} />
        </View>
      ))}
      <GentleHeight>
        {isPartial && (
          <LoadFailure
            message={t("Some plugins could not be loaded.")}
            onRetry={() => void market.reload()}
          />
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
    </>
  );
}

function Plugins({
  entries,
  installed,
}: {
  entries: MarketplaceEntry[];
  installed: ReadonlySet<string>;
}) {
  return (
    <CardGrid>
      {entries.map((entry) => (
        <PluginCard
          key={entry.id}
          plugin={pluginParams(entry)}
          isAdded={installed.has(entry.installedSource)}
        />
      ))}
    </CardGrid>
  );
}

function ShowMore({ onPress }: { onPress: () => void }) {
  const { t } = useI18n();
  return (
    <NativeActionButton
      label={t("Show more")}
      prominence="secondary"
      fill={false}
      style={styles.more}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  section: { gap: 8 },
  more: { alignSelf: "center" },
  submit: { alignSelf: "center" },
});
