/** Narrows a list to what one bot has made. */
import { memo, useRef, useState } from "react";
import { type LayoutRectangle, Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import type { Bot } from "@/contract/bots/bots";
import { useI18n } from "@/i18n/useI18n";
import { BotAvatar } from "@/ui/bots/BotAvatar";
import { useDrawnRows, useScrollRoom } from "@/ui/layout/useDrawnRows";
import { androidRipple, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

interface Props {
  /** Undefined until the bots are known. */
  bots: readonly Bot[] | undefined;
  /** Null for all bots. */
  value: string | null;
  onChange: (botId: string | null) => void;
  /** The bot whose chip comes into view at first. */
  revealed: string | null;
}

export function BotChips({ bots, value, onChange, revealed }: Props) {
  const { t } = useI18n();
  const { row, note, isDone } = useReveal(revealed !== null);
  const room = useScrollRoom(true);
  const revealedAt = bots?.findIndex(({ id }) => id === revealed) ?? -1;
  const drawn = useDrawnRows(bots?.length ?? 0, { room, atLeast: revealedAt + 1 });
  const isSettled = isDone || (bots && revealedAt < 0);
  return (
    <ScrollView
      ref={row}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      {...room.scrolling}
      onLayout={(event) => {
        room.scrolling.onLayout(event);
        note({ width: event.nativeEvent.layout.width });
      }}
      onContentSizeChange={(content, height) => {
        room.scrolling.onContentSizeChange(content, height);
        note({ content });
      }}
      style={styles.row}
      // Seen only where it will stay.
      contentContainerStyle={[styles.content, !isSettled && styles.unseen]}
    >
      <Chip label={t("All bots")} id={null} isActive={value === null} onPress={onChange} />
      {bots?.slice(0, drawn).map((bot) => (
        <View
          key={bot.id}
          onLayout={({ nativeEvent }) => bot.id === revealed && note({ chip: nativeEvent.layout })}
        >
          <Chip
            label={bot.name}
            bot={bot}
            isActive={value === bot.id}
            id={bot.id}
            onPress={onChange}
          />
        </View>
      ))}
    </ScrollView>
  );
}

interface Known {
  width?: number;
  content?: number;
  chip?: LayoutRectangle;
}

/** Scrolls once, as soon as all sizes are known. */
function useReveal(isWanted: boolean) {
  const row = useRef<ScrollView>(null);
  const known = useRef<Known>({});
  const [isDone, setDone] = useState(!isWanted);
  const note = (news: Known) => {
    Object.assign(known.current, news);
    const { width, content = 0, chip } = known.current;
    const end = chip && chip.x + chip.width;
    if (isDone || width === undefined || end === undefined) return;
    if (content < end) return;
    row.current?.scrollTo({ x: Math.max(0, end - width), animated: false });
    setDone(true);
  };
  return { row, note, isDone };
}

interface ChipProps {
  label: string;
  bot?: Bot;
  id: string | null;
  isActive: boolean;
  onPress: (id: string | null) => void;
}

const Chip = memo(function Chip({ label, bot, id, isActive, onPress }: ChipProps) {
  const { card, foreground, primary, primaryForeground } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={label}
      aria-checked={isActive}
      hitSlop={4}
      onPress={() => onPress(id)}
      android_ripple={androidRipple()}
      style={[styles.chip, { backgroundColor: isActive ? primary : card }]}
    >
      {bot && <BotAvatar color={bot.color} avatarSet={bot.avatarSet} identity={bot.id} size={22} />}
      <Text
        numberOfLines={1}
        style={[typeScale.secondary, { color: isActive ? primaryForeground : foreground }]}
      >
        {label}
      </Text>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  row: { flexGrow: 0, flexShrink: 0 },
  content: { gap: 8, paddingHorizontal: 16, paddingVertical: 10 },
  unseen: { opacity: 0 },
  chip: {
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    minHeight: 36,
    maxWidth: 200,
    borderRadius: 18,
    paddingHorizontal: 14,
    overflow: "hidden",
  },
});
