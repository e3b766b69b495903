/** Picks several bots: those picked stand as chips before the text that looks for more. */
import { useRef, useState } from "react";
import { Pressable, StyleSheet, Text, TextInput, View } from "react-native";
import type { Bot } from "@/contract/bots/bots";
import { GROUP_MEMBER_MAX, GROUP_MEMBER_MIN } from "@/contract/bots/groupValues";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { announce } from "@/platform/announce";
import { BotAvatar } from "@/ui/bots/BotAvatar";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useDrawnRows } from "@/ui/layout/useDrawnRows";
import { androidRipple, native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

interface PickerProps {
  bots: readonly Bot[];
  /** Where the bots come from, and how many there may be. */
  note: string;
  /** The bots' ids, in the order in which they were picked. */
  selected: readonly string[];
  onChange: (ids: string[]) => void;
}

const KEY_DELAY_MS = 100;

export const pickRange = () =>
  t("Pick {min}–{max}", { min: String(GROUP_MEMBER_MIN), max: String(GROUP_MEMBER_MAX) });

export function BotChipPicker({ bots, note, selected, onChange }: PickerProps) {
  useI18n();
  const { foreground, mutedForeground } = useMobileTokens();
  const [typed, setTyped] = useState("");
  const emptiedAt = useRef(0);
  const query = typed.trim().toLowerCase();
  const picked = selected.flatMap((id) => bots.find((bot) => bot.id === id) ?? []);
  const offered = bots.filter(
    ({ id, name, archivedAt }) =>
      !archivedAt && !selected.includes(id) && name.toLowerCase().includes(query),
  );
  const drawn = useDrawnRows(offered.length);
  const type = (text: string) => {
    if (text === "") emptiedAt.current = Date.now();
    setTyped(text);
  };
  const removeLast = () => {
    // Some keyboards tell of the key only after the last letter is gone. That press was for it.
    const wasForText = Date.now() - emptiedAt.current < KEY_DELAY_MS;
    if (typed === "" && !wasForText && selected.length > 0) onChange(selected.slice(0, -1));
  };
  const pick = (id: string) => {
    if (selected.length >= GROUP_MEMBER_MAX) return announce(pickRange());
    onChange([...selected, id]);
    setTyped("");
  };
  return (
    <View style={styles.picker}>
      <View style={[styles.field, { backgroundColor: native.groupedCell }]}>
        <Text style={[typeScale.secondary, { color: mutedForeground }]}>{t("To:")}</Text>
        {picked.map((bot) => (
          <Chip
            key={bot.id}
            bot={bot}
            onRemove={() => onChange(selected.filter((id) => id !== bot.id))}
          />
        ))}
        <TextInput
          autoFocus
          accessibilityLabel={t("Search bots")}
          placeholder={picked.length > 0 ? t("Add another") : t("Search bots")}
          placeholderTextColor={native.tertiaryLabel}
          value={typed}
          onChangeText={type}
          onKeyPress={({ nativeEvent }) => {
            if (nativeEvent.key === "Backspace") removeLast();
          }}
          returnKeyType="search"
          autoCapitalize="none"
          autoComplete="off"
          autoCorrect={false}
          spellCheck={false}
          style={[typeScale.body, styles.input, { color: foreground }]}
        />
      </View>
      <Text style={[typeScale.footnote, styles.note, { color: mutedForeground }]}>{note}</Text>
      {offered.slice(0, drawn).map(({ id, name, color, avatarSet }) => (
        <Pressable
          key={id}
          accessibilityRole="button"
          accessibilityLabel={name}
          onPress={() => pick(id)}
          android_ripple={androidRipple()}
          style={styles.row}
        >
          <BotAvatar color={color} avatarSet={avatarSet} identity={id} size={32} />
          <Text numberOfLines={1} style={[typeScale.body, styles.name, { color: foreground }]}>
            {name}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}

function Chip({ bot, onRemove }: { bot: Bot; onRemove: () => void }) {
  const { foreground, mutedForeground } = useMobileTokens();
  const { id, name, color, avatarSet } = bot;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t("Remove {name}", { name })}
      hitSlop={5}
      onPress={onRemove}
      style={[styles.chip, { backgroundColor: native.inset }]}
    >
      <BotAvatar color={color} avatarSet={avatarSet} identity={id} size={22} />
      <Text numberOfLines={1} style={[typeScale.secondary, { color: foreground }]}>
        {name}
      </Text>
      <NativeSymbol android="close" size={12} color={mutedForeground} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  picker: { gap: 4 },
  field: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    gap: 8,
    minHeight: 52,
    borderRadius: 16,
    paddingHorizontal: 14,
    paddingVertical: 8,
  },
  note: { paddingHorizontal: 14, paddingVertical: 4 },
  input: { flexGrow: 1, minWidth: 120, minHeight: 36 },
  chip: {
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    height: 34,
    maxWidth: "100%",
    borderRadius: 17,
    paddingHorizontal: 8,
  },
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: 52,
    paddingHorizontal: 8,
    borderRadius: 14,
  },
  name: { flex: 1 },
});
