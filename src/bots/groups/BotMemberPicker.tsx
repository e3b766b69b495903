/** Chooses the bots of a group. Who was in it stays in the list, to be taken back in. */
import { useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import type { Bot } from "@/contract/bots/bots";
import { GROUP_MEMBER_MAX } from "@/contract/bots/groupValues";
import { useI18n } from "@/i18n/useI18n";
import { BotAvatar } from "@/ui/bots/BotAvatar";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { NativeSwitch } from "@/ui/controls/NativeSwitch";
import {
  SettingsGroup,
  SettingsHeading,
  SettingsInputRow,
  SettingsRow,
} from "@/ui/controls/SettingsGroup";
import { useDrawnRows } from "@/ui/layout/useDrawnRows";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { pickRange } from "../create/BotChipPicker";

interface PickerProps {
  bots: readonly Bot[];
  /** The members' ids, in their order. */
  selected: readonly string[];
  onChange: (ids: string[]) => void;
  onOpenBot: (bot: Bot) => void;
  disabled: boolean;
}

export function BotMemberPicker({ bots, selected, onChange, onOpenBot, disabled }: PickerProps) {
  const { t } = useI18n();
  const [isExpanded, setExpanded] = useState(false);
  const [filter, setFilter] = useState("");
  const [listed, setListed] = useState<ReadonlySet<string>>(() => new Set(selected));
  const query = filter.trim().toLowerCase();
  const shown = bots.filter(({ id, name }) =>
    isExpanded ? name.toLowerCase().includes(query) : listed.has(id) || selected.includes(id),
  );
  const drawn = useDrawnRows(shown.length);
  const isFull = selected.length >= GROUP_MEMBER_MAX;
  const toggle = (id: string, isOn: boolean) => {
    if (!isOn) return onChange(selected.filter((each) => each !== id));
    if (isFull) return;
    setListed((before) => new Set(before).add(id));
    onChange([...selected, id]);
  };
  return (
    <View style={styles.picker}>
      <SettingsHeading label={t("Members ({count})", { count: String(selected.length) })}>
        <NativeActionButton
          label={isExpanded ? t("Show selected") : t("Show all")}
          prominence="quiet"
          size="compact"
          onPress={() => setExpanded(!isExpanded)}
        />
      </SettingsHeading>
      {isExpanded && (
        <SettingsGroup footer={pickRange()}>
          <SettingsInputRow
            accessibilityLabel={t("Filter bots")}
            placeholder={t("Filter bots")}
            autoCapitalize="none"
            autoCorrect={false}
            value={filter}
            onChangeText={setFilter}
          />
        </SettingsGroup>
      )}
      <View style={isExpanded && styles.apart}>
        <SettingsGroup>
          {shown.slice(0, drawn).map((bot) => {
            const isMember = selected.includes(bot.id);
            return (
              <Member
                key={bot.id}
                bot={bot}
                isMember={isMember}
                isFixed={disabled || (!isMember && isFull)}
                onToggle={(isOn) => toggle(bot.id, isOn)}
                onOpen={disabled ? undefined : () => onOpenBot(bot)}
              />
            );
          })}
          {shown.length === 0 && (
            <SettingsRow dimmed title={isExpanded ? t("No matching bots") : t("No members yet")} />
          )}
        </SettingsGroup>
      </View>
    </View>
  );
}

interface MemberProps {
  bot: Bot;
  isMember: boolean;
  isFixed: boolean;
  onToggle: (isOn: boolean) => void;
  onOpen: (() => void) | undefined;
}

function Member({ bot, isMember, isFixed, onToggle, onOpen }: MemberProps) {
  const { id, name, color, avatarSet } = bot;
  const { foreground } = useMobileTokens();
  return (
    <View style={styles.row}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={name}
        disabled={!onOpen}
        onPress={onOpen}
        style={styles.bot}
      >
        <BotAvatar color={color} avatarSet={avatarSet} identity={id} size={32} />
        <Text numberOfLines={1} style={[typeScale.body, styles.name, { color: foreground }]}>
          {name}
        </Text>
      </Pressable>
      <NativeSwitch
        accessibilityLabel={name}
        value={isMember}
        disabled={isFixed}
        onValueChange={onToggle}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  picker: { gap: 7 },
  apart: { marginTop: 9 },
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: 52,
    paddingStart: 16,
    paddingEnd: 12,
  },
  bot: { flex: 1, flexDirection: "row", alignItems: "center", gap: 12, minHeight: 52 },
  name: { flex: 1 },
});
