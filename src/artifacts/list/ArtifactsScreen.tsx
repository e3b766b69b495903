/** Everything that bots have made and people have attached in a space. */
import { router, useLocalSearchParams } from "expo-router";
import { useCallback, useState } from "react";
import { ActivityIndicator, FlatList, RefreshControl, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { rpcQuery } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";
import type { Bot } from "@/contract/bots/bots";
import { useI18n } from "@/i18n/useI18n";
import { SearchField } from "@/ui/controls/SearchField";
import { column } from "@/ui/layout/column";
import { LoadFailure, LoadingIndicator } from "@/ui/layout/LoadState";
import { useSideInsets } from "@/ui/layout/useSplitView";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { confirmArtifactRemoval } from "../confirmArtifactRemoval";
import { ArtifactRow } from "./ArtifactRow";
import { BotChips } from "./BotChips";
import { type ListedArtifact, useArtifactList } from "./useArtifactList";
import { useArtifactSearch } from "./useArtifactSearch";

const openArtifact = ({ id }: ListedArtifact) =>
  router.push({ pathname: "/artifact", params: { artifactId: id } });

export function ArtifactsScreen() {
  const { t } = useI18n();
  const { background, mutedForeground } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  const initialBot = useLocalSearchParams<{ botId?: string }>().botId || null;
  const [botId, setBotId] = useState(initialBot);
  const bots = useBots();
  const list = useArtifactList(botId);
  const search = useArtifactSearch(list, botId);
  const [isRefreshing, setIsRefreshing] = useState(false);
  const refresh = async () => {
    setIsRefreshing(true);
    await list.refresh();
    setIsRefreshing(false);
  };
  const { remove } = list;
  const askToRemove = useCallback(
    (artifact: ListedArtifact) => confirmArtifactRemoval(artifact, () => remove(artifact.id)),
    [remove],
  );
  // One bot's files need no name beside them, and a group's files belong to no single bot.
  const makerOf = ({ botId: maker, groupId }: ListedArtifact) =>
    botId || groupId ? undefined : bots?.find(({ id }) => id === maker);
  return (
    <View style={[styles.page, { backgroundColor: background }, useSideInsets()]}>
      <View style={styles.column}>
        <View style={styles.search}>
          <SearchField
            label={t("Search artifacts…")}
            value={search.query}
            onChange={search.setQuery}
          />
        </View>
        <BotChips bots={bots} value={botId} onChange={setBotId} revealed={initialBot} />
        <FlatList
          data={search.found}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => (
            <ArtifactRow
              artifact={item}
              bot={makerOf(item)}
              onOpen={openArtifact}
              onDelete={askToRemove}
            />
          )}
          onEndReached={list.loadMore}
          onEndReachedThreshold={0.4}
          refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode="on-drag"
          ListEmptyComponent={<Instead list={list} search={search} />}
          // Of one height while there is more: at every other height the list asks for it again.
          ListFooterComponent={
            search.found?.length && list.hasMore ? (
              <View style={styles.more}>
                {list.isLoadingMore && <ActivityIndicator color={mutedForeground} />}
              </View>
            ) : null
          }
          contentContainerStyle={{ flexGrow: 1, paddingBottom: bottom + 16 }}
        />
      </View>
    </View>
  );
}

/** Their names and faces only explain the list, which does without them. */
function useBots(): readonly Bot[] | undefined {
  const { data, error } = useLoaded(rpcQuery("bots/list"));
  return data ?? (error ? NONE : undefined);
}
const NONE: readonly Bot[] = [];

interface InsteadProps {
  list: ReturnType<typeof useArtifactList>;
  search: ReturnType<typeof useArtifactSearch>;
}

/** What stands in place of the rows when there are none. */
function Instead({ list, search }: InsteadProps) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const content = () => {
    const hasSearched = search.isMissing && list.moreFailed;
    const failure = hasSearched ? t("Could not load artifacts.") : list.error;
    if (failure) {
      return (
        <LoadFailure
          message={failure}
          onRetry={hasSearched ? list.loadMore : () => void list.refresh()}
        />
      );
    }
    if (!list.items || search.isMissing) {
      return <LoadingIndicator />;
    }
    return (
      <Text style={[typeScale.secondary, styles.centred, { color: mutedForeground }]}>
        {search.isSearching ? t("No matching artifacts") : t("No artifacts yet")}
      </Text>
    );
  };
  return <View style={styles.instead}>{content()}</View>;
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  column: { flex: 1, ...column },
  search: { paddingHorizontal: 16, paddingTop: 16 },
  more: { height: 56, alignItems: "center", justifyContent: "center" },
  instead: { flex: 1, alignItems: "center", justifyContent: "center", padding: 32 },
  centred: { textAlign: "center" },
});
