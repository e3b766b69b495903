/** The looks that the inbox and its neighbours share. */
import { StyleSheet } from "react-native";
import { native } from "@/ui/theme/useTheme";
import { botColors, typeScale } from "@/ui/tokens/tokens";

/** For a bot that came without a colour. */
export const FALLBACK_COLOR = botColors[3];

export const createHomeStyles = () =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: native.page },
    listArea: { flex: 1 },
    list: { flexGrow: 1 },
    /** Rows hide each other where one passes another. */
    cell: { backgroundColor: native.page },
    note: {
      color: native.secondaryLabel,
      ...typeScale.secondary,
      paddingHorizontal: 16,
      paddingVertical: 8,
    },
    hint: { color: native.secondaryLabel, fontSize: 16, textAlign: "center", padding: 24 },
    pressed: { opacity: 0.55 },
  });

/** A heading that can be folded, and whatever looks like one. */
export const createSectionStyles = () =>
  StyleSheet.create({
    row: {
      flexGrow: 1,
      flexShrink: 1,
      minHeight: 44,
      flexDirection: "row",
      alignItems: "center",
      gap: 6,
      paddingHorizontal: 16,
    },
    title: { flexShrink: 1, color: native.secondaryLabel, ...typeScale.secondary },
    count: { color: native.tertiaryLabel, ...typeScale.caption, fontVariant: ["tabular-nums"] },
  });
