/*
 * Lists the skills of a plugin under a heading with their total number, at first only a few of
 * them. A last row reveals the rest. Outside skills mode the heading also carries a button that
 * adds or removes the skills through the shared plugin object, whose busy state and installed
 * parts decide how that button looks.
 */
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import type { PluginPreview } from "@/contract/integrations/pluginPreview";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsHeading, SettingsRow } from "@/ui/controls/SettingsGroup";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { SkillSymbol } from "./SkillSymbol";
import type { OpenPlugin } from "./usePlugin";
import { useRemovalQuestion } from "./usePluginHeader";

/**
 * With eight skills, five are shown and the last row says "3 more"; with five or fewer there is no
 * such row.
 */
const SHOWN_AT_FIRST = 5;

interface Props {
  plugin: OpenPlugin;
  /**
   * Passed on their own because the info of the plugin can be undefined. The plugin's page renders
   * this section only for a list that isn't empty.
   */
  skills: PluginPreview["skills"];
}

export function PluginSkills({ plugin, skills }: Props) {
  const { t } = useI18n();
  // Only ever set to true, so an opened list stays open until the section unmounts.
  const [showsAll, setShowsAll] = useState(false);
  const shown = showsAll ? skills : skills.slice(0, SHOWN_AT_FIRST);
  const hidden = skills.length - shown.length;
  // Counts all skills, not just those shown, so the number doesn't change when the list is opened.
  const title = `${t("Skills")} ${skills.length}`;
  return (
    <View style={styles.section}>
      <SettingsHeading label={title}>
        {!plugin.isSkillsMode && <SkillsButton plugin={plugin} />}
      </SettingsHeading>
      <SettingsGroup>
        {shown.map(({ name, description }) => (
          <View key={name} style={styles.skill}>
            <SkillSymbol />
            <View style={styles.texts}>
              <Text numberOfLines={1} style={[typeScale.body, { color: native.label }]}>
                {name}
              </Text>
              {description ? (
                <Text
                  numberOfLines={2}
                  style={[typeScale.caption, { color: native.secondaryLabel }]}
                >
                  {description}
                </Text>
              ) : null}
            </View>
          </View>
        ))}
        {hidden > 0 && (
          <SettingsRow
            title=""
            value={t("{count} more", { count: hidden })}
            accessibilityLabel={t("{count} more", { count: hidden })}
            onPress={() => setShowsAll(true)}
          />
        )}
      </SettingsGroup>
    </View>
  );
}

/** Beside a connector the skills come and go by themselves. */
function SkillsButton({ plugin }: { plugin: OpenPlugin }) {
  const { t } = useI18n();
  useMobileTokens();
  const askRemoval = useRemovalQuestion(plugin);
  // Progress shows only while the skills themselves are being changed, but any action in progress
  // disables the button, as does a plugin that isn't ready.
  const { parts, busy, isReady } = plugin;
  const isInstalled = parts.includes("skills");
  // Handed to the removal question as a callback instead of being called by the button. Adding
  // starts at once, without a question.
  const remove = () => plugin.remove("skills", "skills", t("Could not remove skills"));
  const add = () => void plugin.add("skills", "skills", t("Could not add skills"));
  return (
    <NativeActionButton
      label={isInstalled ? t("Remove skills") : t("Add skills")}
      prominence={isInstalled ? "destructive" : "secondary"}
      fill={false}
      size="compact"
      busy={busy === "skills"}
      disabled={busy !== undefined || !isReady}
      onPress={() => (isInstalled ? askRemoval(t("Remove skills"), remove) : add())}
    />
  );
}

/**
 * The text column takes the remaining width, so that long names and descriptions are cut inside
 * the row.
 */
const styles = StyleSheet.create({
  section: { gap: 7 },
  skill: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: 52,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  texts: { flex: 1, gap: 2 },
});
