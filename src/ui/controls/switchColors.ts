/** What a switch is given, and the colours that follow from it in each of its forms. */
import type { ColorValue } from "react-native";
import { systemGreen } from "../theme/useTheme";
import { tokensForAppearance } from "../tokens/tokens";

export interface SwitchProps {
  value: boolean;
  onValueChange: (value: boolean) => void;
  disabled?: boolean | undefined;
  accessibilityLabel?: string | undefined;
  accessibilityHint?: string | undefined;
  trackColor?: { true?: ColorValue; false?: ColorValue };
  thumbColor?: ColorValue;
  tintColor?: ColorValue;
}

export interface SwitchColors {
  track: ColorValue;
  thumb: ColorValue;
  border: ColorValue;
}

/** A disabled switch keeps its colours and is paler as a whole. */
export const DISABLED_SWITCH_OPACITY = 0.38;

export function switchColors(props: SwitchProps, appearance: string, value: boolean): SwitchColors {
  const { trackColor, tintColor, thumbColor } = props;
  const tokens = tokensForAppearance(appearance);
  const isDark = appearance === "dark";
  if (value) {
    return {
      track: trackColor?.true ?? tintColor ?? systemGreen(appearance),
      thumb: thumbColor ?? tokens.faviconPlate,
      border: "transparent",
    };
  }
  return {
    track: trackColor?.false ?? tokens.secondary,
    thumb: thumbColor ?? (isDark ? tokens.mutedForeground : tokens.muted),
    border: isDark ? "transparent" : tokens.ring,
  };
}
