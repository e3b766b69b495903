/** All skills that bots may use, and the packs from which more can be added. */
import { router, useNavigation } from "expo-router";
import { memo, type ReactNode, useLayoutEffect, useState } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { rpcQuery } from "@/client/cache/queryCache";
import { isAnswered, useLoaded } from "@/client/screen/useLoaded";
import type { AgentSkillCatalogEntry } from "@/contract/bots/agentSkills";
import type { CapabilityInstall } from "@/contract/integrations/marketplace";
import { useI18n } from "@/i18n/useI18n";
import { pluginSkillCount } from "@/shared/plugins/installedPlugins";
import type { MarketplaceEntry } from "@/shared/plugins/marketplaceEntry";
import { installedPluginParams, pluginParams } from "@/shared/plugins/pluginLinks";
import { skillPacks } from "@/shared/plugins/pluginSearch";
import { SearchField } from "@/ui/controls/SearchField";
import {
  SettingsFooter,
  SettingsGroup,
  SettingsLabel,
  SettingsRow,
} from "@/ui/controls/SettingsGroup";
import { trailingHeaderOptions } from "@/ui/header/headerOptions";
import { column } from "@/ui/layout/column";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { LoadFailure, LoadingIndicator, LoadState } from "@/ui/layout/LoadState";
import { PageFrame } from "@/ui/layout/SettingsPage";
import { FIRST_ROWS, useDrawnRows, useScrollRoom } from "@/ui/layout/useDrawnRows";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { ImportPlugin } from "../integrations/ImportPlugin";
import { PluginCard } from "../integrations/PluginCard";
import { SkillSymbol } from "../plugins/SkillSymbol";
import { useMarketplace } from "../plugins/useMarketplace";

/** Skills of plugins are listed with their plugin. */
const SOURCES = ["user", "builtin"];

/** Each part waits for those above it, which would push it away. */
export function SkillsScreen() {
  const { t } = useI18n();
  const { bottom } = useSafeAreaInsets();
  const skills = useLoaded(rpcQuery("agentSkills/list"));
  const installed = useLoaded(rpcQuery("capabilities/list"));
  const market = useMarketplace();
  const [search, setSearch] = useState("");
  const room = useScrollRoom();
  const listed = SOURCES.flatMap(
    (each) => skills.data?.filter(({ source }) => source === each) ?? [],
  );
  const drawn = useDrawnRows(listed.length, { room });
  const areSkillsHere = isAnswered(skills) && drawn === listed.length;
  const areAllHere = areSkillsHere && isAnswered(installed) && isAnswered(market);
  const plugins = installed.data?.filter(({ kind }) => kind === "plugin") ?? [];
  const packs = areAllHere ? skillPacks(market.data ?? [], search) : [];
  const isImporting = useImportButton();
  const [address, setAddress] = useState("");
  const reload = async () =>
    void (await Promise.all([skills, installed, market].map((each) => each.reload())));
  return (
    <PageFrame>
      <FlatList
        data={packs}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <PluginCard
            skillsOnly
            plugin={pluginParams(item)}
            isAdded={plugins.some(({ source }) => source === item.installedSource)}
          />
        )}
        initialNumToRender={12}
        {...room.scrolling}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 32 }]}
        ListHeaderComponent={
          <View style={styles.head}>
            {isImporting && <ImportPlugin address={address} onChange={setAddress} skillsOnly />}
            <OwnSkills
              data={skills.data && listed}
              drawn={drawn}
              error={skills.error}
              reload={reload}
            />
            {areAllHere && <InstalledPlugins installs={plugins} entries={market.data ?? []} />}
            {areAllHere && <Browse search={search} onSearch={setSearch} />}
            {isAnswered(skills) && !areAllHere && <LoadingIndicator />}
          </View>
        }
        ListEmptyComponent={
          areAllHere && market.data && search.trim() ? (
            <SettingsFooter>{t("No skills match your search.")}</SettingsFooter>
          ) : undefined
        }
        ListFooterComponent={
          <GentleHeight>
            {skills.data && areAllHere && (market.isPartial || installed.error !== undefined) && (
              <LoadFailure
                message={t("Some plugins could not be loaded.")}
                onRetry={() => void reload()}
              />
            )}
          </GentleHeight>
        }
      />
    </PageFrame>
  );
}

function useImportButton(): boolean {
  const { t } = useI18n();
  const navigation = useNavigation();
  const [isOpen, setOpen] = useState(false);
  const label = t("From GitHub");
  useLayoutEffect(() => {
    navigation.setOptions(trailingHeaderOptions(label, () => setOpen((open) => !open)));
  }, [navigation, label]);
  return isOpen;
}

interface SkillsProps {
  /** The user's own come first. */
  data?: AgentSkillCatalogEntry[] | undefined;
  /** How many of them: a long list draws its rows as one scrolls. */
  drawn: number;
  error?: string | undefined;
  reload: () => Promise<void>;
}

function OwnSkills({ drawn, ...loaded }: SkillsProps) {
  const { t } = useI18n();
  const { data = [] } = loaded;
  const own = data.filter(({ source }) => source === "user").length;
  const rows = (from: number, to: number) =>
    data.slice(from, Math.min(to, drawn)).map((skill) => <SkillRow key={skill.id} {...skill} />);
  return (
    <>
      {isAnswered(loaded) && (
        <GentleHeight growsAtOnce={data.length > FIRST_ROWS}>
          <SettingsGroup label={t("Your skills")}>
            {rows(0, own)}
            {drawn >= own && (
              <SettingsRow
                tinted
                title={t("New skill")}
                chevron="right"
                onPress={() => router.push("/skill")}
              />
            )}
          </SettingsGroup>
        </GentleHeight>
      )}
      {/* Without it a failed load would look as if all skills were gone. */}
      <LoadState inline {...loaded} />
      <SettingsGroup label={t("Explore")}>{rows(own, data.length)}</SettingsGroup>
    </>
  );
}

const SkillRow = memo(({ id, name, description }: AgentSkillCatalogEntry) => (
  <SettingsRow
    leading={
      <Mark>
        <SkillSymbol size={17} />
      </Mark>
    }
    title={name}
    short
    detail={description}
    chevron="right"
    onPress={() => router.push({ pathname: "/skill", params: { id } })}
  />
));

function Mark({ children }: { children: ReactNode }) {
  useMobileTokens();
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      style={[styles.mark, { backgroundColor: native.fill }]}
    >
      {children}
    </View>
  );
}

interface PluginsProps {
  installs: readonly CapabilityInstall[];
  entries: readonly MarketplaceEntry[];
}

function InstalledPlugins({ installs, entries }: PluginsProps) {
  const { t } = useI18n();
  const withSkills = installs.filter((install) => pluginSkillCount(install) > 0);
  if (withSkills.length === 0) return null;
  return (
    <View style={styles.plugins}>
      <SettingsLabel>{t("Plugins")}</SettingsLabel>
      {withSkills.map((install) => {
        const count = pluginSkillCount(install);
        return (
          <PluginCard
            key={install.id}
            skillsOnly
            plugin={installedPluginParams(install, entries)}
            detail={count === 1 ? t("1 skill") : t("{count} skills", { count })}
          />
        );
      })}
    </View>
  );
}

interface BrowseProps {
  search: string;
  onSearch: (text: string) => void;
}

function Browse({ search, onSearch }: BrowseProps) {
  const { t } = useI18n();
  return (
    <View style={styles.browse}>
      <SettingsLabel>{t("Browse")}</SettingsLabel>
      <SearchField label={t("Search skills")} value={search} onChange={onSearch} />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { ...column, padding: 16, gap: 8 },
  head: { gap: 20, paddingBottom: 8 },
  browse: { gap: 8 },
  plugins: { gap: 8 },
  mark: {
    width: 32,
    height: 32,
    borderRadius: 9,
    alignItems: "center",
    justifyContent: "center",
  },
});
