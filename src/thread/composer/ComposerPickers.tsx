/** Lists above the text that is being written: whom to mention, which skill to use. */
import type { ReactNode } from "react";
import { Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import type { AgentSkill } from "@/contract/bots/agentSkills";
import { useI18n } from "@/i18n/useI18n";
import { type ComposerMention, mentionChipKey } from "@/shared/composer/mentionBindings";
import type { ComposerMentionQuery } from "@/shared/composer/mentionOptions";
import { SLASH_ACTIONS, truncateSlashDescription } from "@/shared/composer/slashActions";
import { botDotColor } from "@/ui/bots/BotDot";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { androidRipple, useMobileTokens, useThemedStyles } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

const SHOWN_MENTIONS = 10;
const SHOWN_SKILLS = 8;

export type ComposerSkill = Pick<AgentSkill, "id" | "name" | "description">;
export type SlashActionId = (typeof SLASH_ACTIONS)[number]["id"];

interface MentionPickerProps {
  query: ComposerMentionQuery | undefined;
  options: readonly ComposerMention[];
  onPick: (mention: ComposerMention) => void;
}

export function MentionPicker({ query, options, onPick }: MentionPickerProps) {
  const { t } = useI18n();
  if (!query) return null;
  const wanted = query.query.trim().toLowerCase();
  const shown = options
    .filter(({ name }) => name.toLowerCase().startsWith(wanted))
    .slice(0, SHOWN_MENTIONS);
  if (shown.length === 0) return null;
  return (
    <PickerFrame>
      {shown.map((mention) => (
        <PickerRow
          key={mentionChipKey(mention)}
          label={t("@{name}", { name: mention.name })}
          icon={<MentionOptionIcon mention={mention} />}
          title={`@${mention.name}`}
          detail={mention.subtitle && t(mention.subtitle)}
          onPress={() => onPick(mention)}
        />
      ))}
    </PickerFrame>
  );
}

interface SlashPickerProps {
  query: string | undefined;
  skills: readonly ComposerSkill[];
  onPickSkill: (skill: ComposerSkill) => void;
  onPickAction: (id: SlashActionId) => void;
}

export function SlashPicker({ query, skills, onPickSkill, onPickAction }: SlashPickerProps) {
  const { t } = useI18n();
  const { foreground } = useMobileTokens();
  if (query === undefined) return null;
  const wanted = query.trim().toLowerCase();
  const fits = (...texts: string[]) => texts.some((text) => text.toLowerCase().includes(wanted));
  const shownSkills = skills
    .filter(({ name, description }) => fits(name, description))
    .slice(0, SHOWN_SKILLS);
  const labels = {
    "chat-settings": t("Chat Settings"),
    "settings-general": t("Settings: General"),
  };
  const actions = SLASH_ACTIONS.filter(({ id, label }) => fits(label, labels[id]));
  if (shownSkills.length + actions.length === 0) return null;
  return (
    <PickerFrame>
      {shownSkills.map((skill) => (
        <PickerRow
          key={skill.id}
          label={t("Skill {name}", { name: skill.name })}
          icon={<NativeSymbol android="cube-outline" size={16} color={foreground} />}
          title={skill.name}
          detail={truncateSlashDescription(skill.description)}
          onPress={() => onPickSkill(skill)}
        />
      ))}
      {actions.map(({ id }) => (
        <PickerRow
          key={id}
          label={labels[id]}
          icon={<NativeSymbol android="settings-outline" size={16} color={foreground} />}
          title={labels[id]}
          onPress={() => onPickAction(id)}
        />
      ))}
    </PickerFrame>
  );
}

function PickerFrame({ children }: { children: ReactNode }) {
  const styles = useThemedStyles(createStyles);
  return (
    <ScrollView keyboardShouldPersistTaps="always" style={styles.frame}>
      {children}
    </ScrollView>
  );
}

interface PickerRowProps {
  label: string;
  icon: ReactNode;
  title: string;
  detail?: string | undefined;
  onPress: () => void;
}

function PickerRow({ label, icon, title, detail, onPress }: PickerRowProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      android_ripple={androidRipple()}
      style={styles.row}
    >
      {icon}
      <Text numberOfLines={1} style={[styles.title, detail ? styles.besideDetail : undefined]}>
        {title}
      </Text>
      {detail ? (
        <Text numberOfLines={1} style={styles.detail}>
          {detail}
        </Text>
      ) : null}
    </Pressable>
  );
}

const ICON_SIZE = 16;

export function MentionOptionIcon({ mention }: { mention: ComposerMention }) {
  const { muted, mutedForeground } = useMobileTokens();
  const { kind, id, color } = mention;
  if (kind === "routine") {
    return <NativeSymbol android="time-outline" size={16} color={mutedForeground} />;
  }
  if (kind === "connector") {
    return <NativeSymbol android="extension-puzzle-outline" size={16} color={mutedForeground} />;
  }
  if (kind === "group" || kind === "everyone") {
    return (
      <View style={[badge.round, { backgroundColor: muted }]}>
        <Text style={[badge.letter, { color: mutedForeground }]}>
          {kind === "group" ? "G" : "@"}
        </Text>
      </View>
    );
  }
  const backgroundColor = color ? botDotColor(color, id) : mutedForeground;
  return <View style={[badge.square, { backgroundColor }]} />;
}

const badge = StyleSheet.create({
  round: {
    width: ICON_SIZE,
    height: ICON_SIZE,
    borderRadius: ICON_SIZE / 2,
    alignItems: "center",
    justifyContent: "center",
  },
  square: { width: ICON_SIZE, height: ICON_SIZE, borderRadius: 5 },
  letter: { fontSize: 10, fontWeight: "600" },
});

const createStyles = () => {
  const { popover, border, foreground, mutedForeground } = mobileTokens();
  return StyleSheet.create({
    frame: {
      maxHeight: 240,
      flexGrow: 0,
      marginBottom: 8,
      borderRadius: 16,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: border,
      backgroundColor: popover,
    },
    row: {
      minHeight: 44,
      paddingHorizontal: 14,
      flexDirection: "row",
      alignItems: "center",
      gap: 10,
    },
    title: { ...typeScale.secondary, color: foreground, flexShrink: 1 },
    besideDetail: { flexShrink: 0, maxWidth: "60%" },
    detail: { ...typeScale.caption, color: mutedForeground, flex: 1 },
  });
};
