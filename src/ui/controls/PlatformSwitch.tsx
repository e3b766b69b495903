import { Switch } from "react-native";
import { systemGreen, useResolvedAppearance } from "../theme/useTheme";
import type { SwitchProps } from "./switchColors";

/** The switch of the system's older controls, for where the newer ones are missing. */
export function PlatformSwitch({ trackColor, tintColor, thumbColor, ...props }: SwitchProps) {
  const green = systemGreen(useResolvedAppearance());
  const thumb = thumbColor === undefined ? {} : { thumbColor };
  return <Switch {...props} {...thumb} trackColor={trackColor ?? { true: tintColor ?? green }} />;
}
