/** All skills that bots may use, and the packs from which more can be added. */
import { router, useNavigation } from "expo-router";
import { type ReactNode, useLayoutEffect, useState } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { rpc } from "@/client/rpc/rpc";
import { isAnswered, together, useLoaded } from "@/client/useLoaded";
import type { AgentSkillCatalogEntry } from "@/contract/bots/agentSkills";
import { useI18n } from "@/i18n/useI18n";
import { pluginSkillCount } from "@/shared/plugins/installedPlugins";
import type { MarketplaceEntry } from "@/shared/plugins/marketplaceEntry";
import { pluginParams } from "@/shared/plugins/pluginLinks";
import { skillPacks } from "@/shared/plugins/pluginSearch";
import { LoadFailure } from "@/ui/controls/NativeActionButton";
import { SearchField } from "@/ui/controls/SearchField";
import { SettingsGroup, SettingsLabel, SettingsRow } from "@/ui/controls/SettingsGroup";
import { trailingHeaderOptions } from "@/ui/header/headerOptions";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { LoadingIndicator, LoadState } from "@/ui/layout/LoadState";
import { PageFrame } from "@/ui/layout/SettingsPage";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { ImportPlugin } from "../integrations/ImportPlugin";
import { PluginIcon } from "../integrations/PluginIcon";
import { openPlugin } from "../plugins/openPlugin";
import { SkillSymbol } from "../plugins/SkillSymbol";

const SKILLS_ONLY = { skillsOnly: true };

/** Each part waits for those above it, which would push it away. */
export function SkillsScreen() {
  const { bottom } = useSafeAreaInsets();
  const skills = useLoaded(() => rpc("agentSkills/list"));
  const plugins = useLoaded(readPlugins);
  const [search, setSearch] = useState("");
  const areSkillsHere = isAnswered(skills);
  const data = areSkillsHere ? plugins.data : undefined;
  const added = new Set(data?.installs.map(({ source }) => source));
  const isImporting = useImportButton();
  const [address, setAddress] = useState("");
  return (
    <PageFrame>
      <FlatList
        data={data ? skillPacks(data.entries, search) : []}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <Pack pack={item} isAdded={added.has(item.installedSource)} />}
        initialNumToRender={12}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 32 }]}
        ListHeaderComponent={
          <View style={styles.head}>
            {isImporting && <ImportPlugin address={address} onChange={setAddress} skillsOnly />}
            <OwnSkills {...skills} reload={together(skills, plugins).reload} />
            {data && <InstalledPlugins {...data} />}
            {areSkillsHere &&
              (isAnswered(plugins) ? (
                <Browse search={search} onSearch={setSearch} />
              ) : (
                <LoadingIndicator />
              ))}
          </View>
        }
        ListFooterComponent={skills.data ? <MissingPlugins {...plugins} /> : undefined}
      />
    </PageFrame>
  );
}

/** Asked once for everything: the search works on the device. */
async function readPlugins() {
  const [{ entries, unavailableRegistries }, installs] = await Promise.all([
    rpc("marketplace/catalog", { query: "" }),
    rpc("capabilities/list"),
  ]);
  const isPartial = unavailableRegistries.length > 0;
  return { entries, isPartial, installs: installs.filter(({ kind }) => kind === "plugin") };
}

type Plugins = Awaited<ReturnType<typeof readPlugins>>;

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
  data?: AgentSkillCatalogEntry[] | undefined;
  error?: string | undefined;
  reload: () => Promise<void>;
}

/** Skills of plugins are listed with their plugin. */
function OwnSkills({ data, error, reload }: SkillsProps) {
  const { t } = useI18n();
  const rows = (source: AgentSkillCatalogEntry["source"]) =>
    data
      ?.filter((skill) => skill.source === source)
      .map((skill) => <SkillRow key={skill.id} {...skill} />);
  return (
    <>
      {/* A skill that was just written comes in gently, but the first ones simply stand there. */}
      <GentleHeight key={data ? "read" : "unread"}>
        <SettingsGroup label={t("Your skills")}>
          <SettingsRow
            tinted
            title={t("New skill")}
            chevron="right"
            onPress={() => router.push("/skill")}
          />
          {rows("user")}
        </SettingsGroup>
      </GentleHeight>
      {/* Without it a failed load would look as if all skills were gone. */}
      <LoadState inline data={data} error={error} reload={reload} />
      <SettingsGroup label={t("Explore")}>{rows("builtin")}</SettingsGroup>
    </>
  );
}

const SkillRow = ({ id, name, description }: AgentSkillCatalogEntry) => (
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
);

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

function InstalledPlugins({ entries, installs }: Plugins) {
  const { t } = useI18n();
  return (
    <SettingsGroup label={t("Plugins")}>
      {installs.map((install) => {
        const count = pluginSkillCount(install);
        if (count === 0) return null;
        const { id, source, name } = install;
        const entry = entries.find(({ installedSource }) => installedSource === source);
        const params = entry ? pluginParams(entry) : { source, installedSource: source, name };
        return (
          <SettingsRow
            key={id}
            leading={<PluginIcon {...params} logo={params.logo} site={params.site} size={32} />}
            title={params.name}
            short
            detail={count === 1 ? t("1 skill") : t("{count} skills", { count })}
            chevron="right"
            onPress={() => openPlugin(params, SKILLS_ONLY)}
          />
        );
      })}
    </SettingsGroup>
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

interface MissingProps {
  data?: Plugins | undefined;
  error?: string | undefined;
  reload: () => Promise<void>;
}

function MissingPlugins({ data, error, reload }: MissingProps) {
  const { t } = useI18n();
  return (
    <GentleHeight>
      {(error !== undefined || data?.isPartial) && (
        <LoadFailure
          message={t("Some plugins could not be loaded.")}
          onRetry={() => void reload()}
        />
      )}
    </GentleHeight>
  );
}

function Pack({ pack, isAdded }: { pack: MarketplaceEntry; isAdded: boolean }) {
  const { t } = useI18n();
  useMobileTokens();
  const params = pluginParams(pack);
  return (
    <View style={[styles.pack, { backgroundColor: native.groupedCell }]}>
      <SettingsRow
        leading={<PluginIcon {...params} logo={params.logo} site={params.site} size={32} />}
        title={params.name}
        short
        detail={params.description}
        value={isAdded ? t("Added") : undefined}
        chevron={isAdded ? undefined : "right"}
        onPress={() => openPlugin(params, SKILLS_ONLY)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { width: "100%", maxWidth: 640, alignSelf: "center", padding: 16, gap: 6 },
  head: { gap: 20, paddingBottom: 8 },
  browse: { gap: 10 },
  mark: {
    width: 32,
    height: 32,
    borderRadius: 9,
    alignItems: "center",
    justifyContent: "center",
  },
  pack: { borderRadius: 14, overflow: "hidden" },
});
