/** Icons. */
import Ionicons from "@expo/vector-icons/Ionicons";
import type { ComponentProps } from "react";
import type { ColorValue } from "react-native";
import { native, useMobileTokens } from "../theme/useTheme";

export interface SymbolProps {
  android: ComponentProps<typeof Ionicons>["name"];
  size?: number;
  color?: ColorValue;
}

export function NativeSymbol({ android, size = 18, color }: SymbolProps) {
  const { foreground } = useMobileTokens();
  // To a screen reader the glyph is a letter that nobody knows.
  return <Ionicons aria-hidden name={android} size={size} color={color ?? foreground} />;
}

export function Chevron({ expanded = false }: { expanded?: boolean }) {
  useMobileTokens();
  const android = expanded ? "chevron-down" : "chevron-forward";
  return <NativeSymbol android={android} size={14} color={native.tertiaryLabel} />;
}

/** Marks what opens a menu. */
export function MenuChevron() {
  useMobileTokens();
  return <NativeSymbol android="chevron-expand" size={14} color={native.tertiaryLabel} />;
}

export function Checkmark() {
  useMobileTokens();
  return <NativeSymbol android="checkmark" size={16} color={native.label} />;
}
