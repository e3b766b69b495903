/** One row among everything that can be connected: cards, the name of a category, or more of them. */
import { StyleSheet, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { catalogItemKey } from "@/shared/apps/appCatalog";
import { pluginParams } from "@/shared/plugins/pluginLinks";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsHeading } from "@/ui/controls/SettingsGroup";
import { CardRow } from "./AppCard";
import { AppTile, type TileActions } from "./AppTile";
import { PLUGIN_PAGE_SIZE, type CatalogueRow as Row, type Wish } from "./catalogue";
import { categoryLabel } from "./categoryLabels";
import { PluginCard } from "./PluginCard";

interface Props {
  row: Row;
  columns: number;
  /** The sources of the plugins that are installed. */
  installed: ReadonlySet<string>;
  actions: TileActions;
  onWish: (change: Partial<Wish>) => void;
}

export function CatalogueRow({ row, columns, installed, actions, onWish }: Props) {
  const { t } = useI18n();
  if (row.kind === "more") {
    return (
      <NativeActionButton
        label={t("Show more")}
        prominence="secondary"
        fill={false}
        style={styles.more}
        onPress={() => onWish(row.wish)}
      />
    );
  }
  if (row.kind === "heading") {
    const { category, hasMore } = row;
    const name = t(categoryLabel(category));
    return (
      <View style={styles.heading}>
        <SettingsHeading label={name}>
          {hasMore && (
            <NativeActionButton
              label={t("View all")}
              accessibilityLabel={t("View all: {name}", { name })}
              variant="text"
              onPress={() => onWish({ category, pluginLimit: PLUGIN_PAGE_SIZE })}
            />
          )}
        </SettingsHeading>
      </View>
    );
  }
  return (
    <CardRow columns={columns}>
      {row.cards.map((card) =>
        "app" in card ? (
          <AppTile key={catalogItemKey(card.app)} {...card} actions={actions} />
        ) : (
          <PluginCard
            key={card.plugin.id}
            plugin={pluginParams(card.plugin)}
            isAdded={installed.has(card.plugin.installedSource)}
          />
        ),
      )}
    </CardRow>
  );
}

const styles = StyleSheet.create({
  heading: { marginTop: 12 },
  more: { alignSelf: "center", marginVertical: 12 },
});
