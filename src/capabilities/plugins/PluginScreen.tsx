/** One plugin: what it brings, and what of it is installed where. */
import { useLocalSearchParams, useNavigation } from "expo-router";
import { useLayoutEffect, useRef } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { openWebPage } from "@/client/openWebPage";
import { usePlaceKey } from "@/client/server/usePlaceKey";
import { useI18n } from "@/i18n/useI18n";
import { sourceHref } from "@/shared/plugins/pluginLinks";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { SettingsFooter } from "@/ui/controls/SettingsGroup";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { LoadingIndicator } from "@/ui/layout/LoadState";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { singleRouteParam } from "@/ui/navigation/threadSpace";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { PluginIcon } from "../integrations/PluginIcon";
import { knownPlugin } from "./openPlugin";
import { PluginApps } from "./PluginApps";
import { PluginSkills } from "./PluginSkills";
import { notAdded } from "./pluginView";
import { SpaceAvailabilityPicker } from "./SpaceAvailabilityPicker";
import { usePlugin } from "./usePlugin";
import { type HeaderAction, usePluginHeader } from "./usePluginHeader";

/**
 * Turns the route into props. A missing source becomes an empty string, and only the exact value
 * "1" asks for the skills alone.
 */
export function PluginScreen() {
  const params = useLocalSearchParams<{ source?: string; skillsOnly?: string }>();
  const source = singleRouteParam(params.source) ?? "";
  const skillsOnly = params.skillsOnly === "1";
  // The key makes another place or another source a new page, so state held for the previous
  // plugin isn't carried over.
  return <PluginPage key={usePlaceKey() + source} source={source} skillsOnly={skillsOnly} />;
}

/**
 * Lays out what usePlugin returns and hands the same object to the header, the apps and the
 * skills, so they all see one busy state. The sections appear independently as their data arrives;
 * the loading indicator stands between apps and skills.
 */
function PluginPage({ source, skillsOnly }: { source: string; skillsOnly: boolean }) {
  const { t } = useI18n();
  const { mutedForeground, foreground } = useMobileTokens();
  // A plugin opened from within the app brings its name, logo and description along. One reached
  // by a link has only its source here, with an empty name.
  const params = knownPlugin(source);
  const plugin = usePlugin(params, skillsOnly);
  const { name, info, install } = plugin;
  // The bar gets the name alone, without the fallback to the source that the heading below uses,
  // so it stays without a title until a name is known.
  useHeader(name, usePluginHeader(plugin));
  // Uses || and not ??, so that an empty description in the info also gives way to the one that
  // the app knew beforehand.
  const description = info?.description || params.description;
  // Undefined without info and an empty string when nothing was left out; both leave the footer
  // away.
  const unused = info && notAdded(info, t);
  // Until the info is there, the link is made without a commit; afterwards it gets the commit that
  // the info was resolved to.
  const page = sourceHref(params.installedSource, info?.resolvedSha);
  return (
    <SettingsPage>
      <View style={styles.hero}>
        <PluginIcon name={name} logo={params.logo} site={params.site} size={56} />
        <View style={styles.title}>
          {/* An address takes the one line that most names take. */}
          <Text
            numberOfLines={name ? 2 : 1}
            ellipsizeMode={name ? "tail" : "middle"}
            style={[typeScale.title, { color: foreground }]}
          >
            {name || source}
          </Text>
          <SourceLink page={page} />
        </View>
      </View>
      {description ? (
        <Text style={[typeScale.body, { color: mutedForeground }]}>{description}</Text>
      ) : null}
      <PageError onRetry={plugin.canRetry ? plugin.retry : undefined}>{plugin.error}</PageError>
      {plugin.showsApps && (
        // Its servers get their buttons once they are installed.
        <GentleHeight growsAtOnce>
          <PluginApps plugin={plugin} />
        </GentleHeight>
      )}
      {(plugin.isLoading || plugin.isPreviewing) && <LoadingIndicator />}
      {info && info.skills.length > 0 && <PluginSkills plugin={plugin} skills={info.skills} />}
      {unused ? <SettingsFooter>{t("Not added: {list}", { list: unused })}</SettingsFooter> : null}
      {/* Comes last, because it is there only once the plugin is installed. */}
      {install && (
        <SpaceAvailabilityPicker
          kind="install"
          id={install.id}
          availability={install.availability}
          onChanged={plugin.showAvailability}
        />
      )}
    </SettingsPage>
  );
}

/**
 * Opens the source as a web page. A failure to open it is swallowed, so the tap then has no
 * visible effect and leaves no unhandled rejection.
 */
function SourceLink({ page }: { page: string }) {
  const { t } = useI18n();
  const { link } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="link"
      hitSlop={10}
      onPress={() => void openWebPage(page).catch(() => {})}
      style={styles.link}
    >
      <Text style={[typeScale.secondary, { color: link }]}>{t("View source")}</Text>
      <NativeSymbol android="open-outline" size={14} color={link} />
    </Pressable>
  );
}

/** The bar is drawn anew only when its button looks another way. */
function useHeader(title: string, action: HeaderAction) {
  const navigation = useNavigation();
  const { label, prominence, disabled, onPress } = action;
  // Holds the handler of the latest render. The bar keeps the button it was last given, and
  // without the ref that button would go on calling the handler from the render in which it was
  // drawn, with the plugin state of that time.
  const press = useRef(onPress);
  press.current = onPress;
  // A layout effect, so that title and button are set before the new content is painted. The
  // handler is left out of the dependencies on purpose of the ref: a new function alone must not
  // set the options again.
  useLayoutEffect(() => {
    navigation.setOptions({
      title,
      headerRight: () => (
        <NativeActionButton
          label={label}
          prominence={prominence}
          variant="text"
          disabled={disabled}
          onPress={() => press.current()}
        />
      ),
    });
  }, [navigation, title, label, prominence, disabled]);
}

/**
 * The title column takes the width that the icon leaves, which lets long names be cut instead of
 * pushing past the edge. The link is aligned to the start so that its touch area doesn't span the
 * column.
 */
const styles = StyleSheet.create({
  hero: { flexDirection: "row", alignItems: "center", gap: 16 },
  title: { flex: 1, gap: 4 },
  link: { flexDirection: "row", alignItems: "center", gap: 4, alignSelf: "flex-start" },
});
