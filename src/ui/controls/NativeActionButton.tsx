/** The app's button, from the one filled call to action to quiet links and icons. */
import {
  type AccessibilityActionEvent,
  type AccessibilityActionInfo,
  ActivityIndicator,
  type ColorValue,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  type ViewStyle,
} from "react-native";
import { withAlpha } from "../theme/colors";
import { androidRipple, native, useMobileTokens } from "../theme/useTheme";
import type { Tokens } from "../tokens/tokens";
import { NativeSymbol, type SymbolProps } from "./NativeSymbol";

export type Prominence = "primary" | "secondary" | "destructive" | "quiet" | "plain";

export interface ActionButtonProps {
  label?: string | undefined;
  accessibilityLabel?: string | undefined;
  /** What the label leaves to the row beside it, for those who hear the button alone. */
  about?: string | undefined;
  accessibilityActions?: readonly AccessibilityActionInfo[];
  onAccessibilityAction?: (event: AccessibilityActionEvent) => void;
  onPress?: (() => void) | undefined;
  disabled?: boolean | undefined;
  /** A spinner takes the place of icon and label, and nothing can be pressed. */
  busy?: boolean | undefined;
  prominence?: Prominence;
  variant?: "text" | "rectangular";
  fill?: boolean | undefined;
  size?: "default" | "compact";
  icon?: SymbolProps | undefined;
  /** Makes the button a toggle. */
  selected?: boolean | undefined;
  style?: StyleProp<ViewStyle>;
}

export const actionProminence = (prominence: Prominence, selected?: boolean): Prominence =>
  selected === undefined ? prominence : selected ? "primary" : "secondary";

export const actionFills = (prominence: Prominence, fill?: boolean) =>
  fill ?? (prominence === "primary" || prominence === "destructive");

export const actionAccessibilityState = (inactive: boolean, selected?: boolean) =>
  inactive || selected !== undefined
    ? { ...(inactive && { disabled: true }), ...(selected !== undefined && { checked: selected }) }
    : undefined;

export function NativeActionButton(props: ActionButtonProps) {
  const { label, icon, busy = false, disabled = false, selected, style } = props;
  const tokens = useMobileTokens();
  const look = lookOf(props, tokens);
  const inactive = disabled || busy;
  // Unseen under the spinner, so that the button keeps its size.
  const color = busy ? "transparent" : look.color;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={props.accessibilityLabel ?? label}
      aria-valuetext={props.about}
      accessibilityState={actionAccessibilityState(inactive, selected)}
      aria-pressed={selected}
      accessibilityActions={props.accessibilityActions}
      onAccessibilityAction={props.onAccessibilityAction}
      disabled={inactive}
      onPress={props.onPress}
      hitSlop={look.isSmall ? 8 : undefined}
      android_ripple={androidRipple(withAlpha(look.color, 0.2))}
      style={[styles.box, look.box, inactive && styles.inactive, style, styles.clipped]}
    >
      {icon && <NativeSymbol size={look.iconSize} {...icon} color={color} />}
      {label ? <Text style={[styles.label, look.text, { color }]}>{label}</Text> : null}
      {busy && <ActivityIndicator color={look.color} style={StyleSheet.absoluteFill} />}
    </Pressable>
  );
}

interface Colors {
  background: ColorValue;
  color: ColorValue;
  border?: ColorValue;
}

function colorsOf(props: ActionButtonProps, tokens: Tokens): Colors {
  const { prominence = "primary", variant, fill, selected } = props;
  const shown = actionProminence(prominence, selected);
  const background = "transparent";
  if (variant === "text") {
    return { background, color: prominence === "destructive" ? tokens.destructive : tokens.link };
  }
  if (variant === "rectangular") {
    return shown === "primary"
      ? { background: tokens.primary, color: tokens.primaryForeground, border: tokens.primary }
      : { background: tokens.card, color: tokens.foreground, border: tokens.foreground };
  }
  switch (shown) {
    case "primary":
      return { background: tokens.primary, color: tokens.primaryForeground };
    case "destructive":
      return actionFills(prominence, fill)
        ? { background: tokens.destructiveFill, color: tokens.destructiveForeground }
        : { background, color: tokens.destructive, border: tokens.border };
    case "secondary":
      return { background, color: native.label, border: tokens.border };
    case "quiet":
      return { background, color: tokens.mutedForeground };
    case "plain":
      return { background, color: native.label };
  }
}

function lookOf(props: ActionButtonProps, tokens: Tokens) {
  const { prominence = "primary", variant, size, fill, icon, label } = props;
  const { background, color, border } = colorsOf(props, tokens);
  const isLight = prominence === "plain" || prominence === "quiet";
  const isCompact = size === "compact";
  const shape = variant ?? (isCompact ? "compact" : isLight ? "light" : "usual");
  const box: ViewStyle = {
    ...shapes[shape],
    ...(variant === "text" && prominence === "destructive" && { minHeight: 44 }),
    backgroundColor: background,
    borderColor: border,
    borderWidth: border ? 1 : 0,
    alignSelf: actionFills(prominence, fill) ? "stretch" : "flex-start",
    gap: icon && label ? 6 : 0,
  };
  const text: TextStyle = {
    fontSize: fontSizeOf(variant, isCompact, prominence),
    fontWeight: fontWeightOf(variant, isLight),
  };
  const isSmall = isLight || isCompact || variant === "text";
  return { color, box, text, isSmall, iconSize: isCompact ? 16 : 18 };
}

function fontSizeOf(variant: string | undefined, isCompact: boolean, prominence: Prominence) {
  if (variant) return variant === "rectangular" ? 15 : 16;
  if (isCompact) return 13;
  return { quiet: 15, plain: 17, primary: 16, secondary: 16, destructive: 16 }[prominence];
}

function fontWeightOf(variant: string | undefined, isLight: boolean) {
  if (variant) return variant === "rectangular" ? "600" : "500";
  return isLight ? "400" : "600";
}

const shapes = {
  rectangular: { minHeight: 44, borderRadius: 9, paddingHorizontal: 16, paddingVertical: 12 },
  text: { borderRadius: 12, paddingHorizontal: 0, paddingVertical: 8 },
  compact: { borderRadius: 12, paddingHorizontal: 6, paddingVertical: 6 },
  light: { borderRadius: 12, paddingHorizontal: 0, paddingVertical: 8 },
  usual: { minHeight: 48, borderRadius: 12, paddingHorizontal: 16, paddingVertical: 12 },
} satisfies Record<string, ViewStyle>;

const styles = StyleSheet.create({
  box: { flexDirection: "row", alignItems: "center", justifyContent: "center" },
  inactive: { opacity: 0.45 },
  label: { flexShrink: 1, textAlign: "center" },
  // Comes last: the ripple has to stay inside the corners.
  clipped: { overflow: "hidden" },
});
