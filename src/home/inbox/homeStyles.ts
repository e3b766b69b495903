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
    list: { flexGrow: 1, paddingBottom: 32 },
    note: {
      color: native.secondaryLabel,
      ...typeScale.secondary,
      paddingHorizontal: 16,
      paddingVertical: 8,
    },
    hint: { color: native.secondaryLabel, fontSize: 16, textAlign: "center", padding: 24 },
    section: { color: native.secondaryLabel, ...typeScale.secondary },
    pressed: { opacity: 0.55 },
  });
