import { StyleSheet } from "react-native";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";

export const COMPOSER_BUTTON_SIZE = 44;

export const createComposerStyles = () => {
  const { glassFill, glassStroke, foreground, faintForeground, muted } = mobileTokens();
  return StyleSheet.create({
    // On a phone that lies on its side, the lists above the field leave it in view.
    composer: { flexShrink: 1 },
    row: { flexDirection: "row", alignItems: "flex-end", gap: 8 },
    surface: {
      flex: 1,
      flexDirection: "row",
      alignItems: "flex-end",
      minHeight: COMPOSER_BUTTON_SIZE,
      borderRadius: COMPOSER_BUTTON_SIZE / 2,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: glassStroke,
      backgroundColor: glassFill,
      paddingStart: 16,
      paddingEnd: 5,
      paddingVertical: 4,
      gap: 8,
      cursor: "auto",
    },
    field: { flex: 1, gap: 6, paddingVertical: 6 },
    buttons: { flexDirection: "row", gap: 8 },
    input: { ...typeScale.body, color: foreground, padding: 0, outlineWidth: 0 },
    prompt: {
      ...typeScale.body,
      position: "absolute",
      left: 0,
      right: 0,
      color: faintForeground,
      pointerEvents: "none",
    },
    chip: {
      flexDirection: "row",
      alignItems: "center",
      alignSelf: "flex-start",
      gap: 6,
      borderRadius: 999,
      paddingHorizontal: 10,
      paddingVertical: 5,
      backgroundColor: muted,
    },
    chipText: {
      ...typeScale.caption,
      color: foreground,
      fontWeight: fontWeight.medium,
      maxWidth: 180,
    },
  });
};
