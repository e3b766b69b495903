/** A sound by its name, and below it how far it has been heard. */
import type { ReactNode } from "react";
import { type ColorValue, StyleSheet, Text, View } from "react-native";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useMobileTokens } from "@/ui/theme/useTheme";
import type { MessageAccessibility } from "../row/messageActions";

interface CardProps {
  name: string;
  color: ColorValue;
  /** In seconds. */
  heard?: number;
  length?: number;
  accessibility?: MessageAccessibility;
  /** What starts the sound, and what else can be done with it. A sound on its way has neither. */
  play?: ReactNode;
  share?: ReactNode;
  children?: ReactNode;
}

export function SoundCard(props: CardProps) {
  const { name, color, heard = 0, length = 0, accessibility, play, share, children } = props;
  const { secondary } = useMobileTokens();
  return (
    <View style={[styles.card, { backgroundColor: secondary }]}>
      <Text numberOfLines={1} style={[styles.name, { color }]} {...accessibility}>
        {name}
      </Text>
      <View style={styles.row}>
        {play ?? <PlayMark color={color} isPlaying={false} />}
        <Text style={[styles.time, { color }]}>
          {clock(heard)} / {clock(length)}
        </Text>
        {share}
      </View>
      {children}
    </View>
  );
}

export function PlayMark({ color, isPlaying }: { color: ColorValue; isPlaying: boolean }) {
  const { accent } = useMobileTokens();
  return (
    <View style={[soundButton, { backgroundColor: accent }]}>
      <NativeSymbol android={isPlaying ? "pause" : "play"} size={18} color={color} />
    </View>
  );
}

function clock(time: number): string {
  const seconds = Number.isFinite(time) ? Math.max(0, Math.floor(time)) : 0;
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, "0")}`;
}

const styles = StyleSheet.create({
  card: { borderRadius: 14, padding: 12, gap: 8, minWidth: 220 },
  name: { fontSize: 15 },
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  button: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: "center",
    justifyContent: "center",
  },
  time: { flex: 1, fontSize: 13, fontVariant: ["tabular-nums"] },
});

export const soundButton = styles.button;
