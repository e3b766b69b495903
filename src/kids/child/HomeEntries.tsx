/** The ways to begin that a child is offered: large buttons for the youngest, chips for the next. */
import { Pressable, StyleSheet, Text, View } from "react-native";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { NativeSymbol, type SymbolProps } from "@/ui/controls/NativeSymbol";
import { androidRipple, useMobileTokens } from "@/ui/theme/useTheme";
import type { ChildLook } from "./childLook";

const copy = kidsCopy.child;

interface Props {
  look: ChildLook;
  /** There is more room beside the buttons than below. */
  isLow: boolean;
  onChat: () => void;
  /** Absent while photos of homework aren't allowed. */
  onHomework: (() => void) | undefined;
}

type Entry = [label: string, icon: SymbolProps["android"], onPress: () => void];

export function HomeEntries({ look, isLow, onChat, onHomework }: Props) {
  if (look.kind === "teen") return null;
  const isLarge = look.kind === "playful";
  const photo: Entry[] = onHomework ? [[copy.homework, "camera", onHomework]] : [];
  const entries: Entry[] = isLarge
    ? [[copy.learn, "book", onChat], ...photo, [copy.chat, "chatbubble", onChat]]
    : [[copy.study, "book", onChat], ...photo, [copy.story, "sparkles", onChat]];
  return (
    <View style={[styles.entries, isLarge && !isLow ? styles.column : styles.row]}>
      {entries.map((entry) => (
        <EntryButton key={entry[0]} entry={entry} look={look} shape={isLarge ? large : chip} />
      ))}
    </View>
  );
}

interface EntryProps {
  entry: Entry;
  look: ChildLook;
  shape: typeof large | typeof chip;
}

function EntryButton({ entry: [label, icon, onPress], look, shape }: EntryProps) {
  const { foreground, border, popover } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      android_ripple={androidRipple()}
      onPress={onPress}
      style={[styles.button, shape.button, { backgroundColor: popover, borderColor: border }]}
    >
      <View style={[styles.tile, shape.tile, { backgroundColor: look.color, borderColor: border }]}>
        <NativeSymbol android={icon} size={shape.tile.width / 2} color={look.onColor} />
      </View>
      <Text style={[styles.label, shape.label, { color: foreground }]}>{label}</Text>
    </Pressable>
  );
}

const large = StyleSheet.create({
  button: { minHeight: 80, gap: 16, borderRadius: 26, padding: 12, paddingRight: 20 },
  tile: { width: 54, height: 54, borderRadius: 17 },
  label: { fontSize: 20 },
});
const chip = StyleSheet.create({
  button: { minHeight: 48, gap: 10, borderRadius: 24, paddingLeft: 8, paddingRight: 18 },
  tile: { width: 32, height: 32, borderRadius: 16 },
  label: { fontSize: 16 },
});
const styles = StyleSheet.create({
  entries: { gap: 12, marginTop: 8 },
  column: { alignSelf: "stretch" },
  row: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center" },
  button: { flexDirection: "row", alignItems: "center", borderWidth: 1, overflow: "hidden" },
  tile: { borderWidth: 1, alignItems: "center", justifyContent: "center" },
  label: { flexShrink: 1, fontWeight: "600" },
});
