/** The parts of a chat's header, of which other screens use some. */
import {
  type ColorValue,
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";
import type { t as translate } from "@/i18n/translate";
import { NativeSymbol } from "../controls/NativeSymbol";
import { mobileTokens } from "../theme/appearanceStore";
import { transparentColor } from "../theme/colors";
import { androidRipple } from "../theme/useTheme";
import { typeScale } from "../tokens/tokens";

export const HEADER_CONTROL_SIZE = 44;
export const HEADER_TITLE_MAX_FONT_SCALE = 1.35;
export const HEADER_SYMBOL_SIZE = 21;

/** Android never lets the header of a chat float over its messages. */
export const threadHeaderFloats = () => false;

const PILL_BOTTOM_INSET = 10;
const BELOW_PILL = 14;

/** The room that messages leave under a floating header. */
export function threadHeaderClearance(headerHeight: number) {
  if (headerHeight <= 0) return { padding: 8, anchor: 24, minHeight: 0 };
  const padding = headerHeight - PILL_BOTTOM_INSET + BELOW_PILL;
  return { padding, anchor: padding + 20, minHeight: padding };
}

export const threadScrollEdgeEffects = {
  top: "hidden",
  bottom: "hidden",
  left: "hidden",
  right: "hidden",
} as const;

export const threadEdgeOptions = () => ({
  headerTransparent: false,
  scrollEdgeEffects: threadScrollEdgeEffects,
});

interface HeaderRightOptions {
  inGroup: boolean;
  t: typeof translate;
  color: ColorValue;
  rowStyle: StyleProp<ViewStyle>;
  onGroupSettings: () => void;
  onBotActions: () => void;
}

export function threadHeaderRight(options: HeaderRightOptions) {
  const { inGroup, t, color, rowStyle, onGroupSettings, onBotActions } = options;
  const button = inGroup ? (
    <HeaderButton
      label={t("Group settings")}
      android="settings-outline"
      color={color}
      onPress={onGroupSettings}
    />
  ) : (
    <View style={rowStyle}>
      <HeaderButton
        label={t("Bot actions")}
        android="ellipsis-horizontal"
        color={color}
        onPress={onBotActions}
      />
    </View>
  );
  return { headerRight: () => button };
}

interface HeaderButtonProps {
  label: string;
  android: React.ComponentProps<typeof NativeSymbol>["android"];
  color: ColorValue;
  onPress: () => void;
}

export const HeaderButton = ({ label, android, color, onPress }: HeaderButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    hitSlop={12}
    android_ripple={{ ...androidRipple(), borderless: true, radius: HEADER_CONTROL_SIZE / 2 }}
    onPress={onPress}
  >
    <NativeSymbol android={android} size={HEADER_SYMBOL_SIZE} color={color} />
  </Pressable>
);

export function createThreadHeaderStyles() {
  const { glassFill, glassStroke, foreground, background } = mobileTokens();
  const clear = transparentColor(background);
  return StyleSheet.create({
    titleTouch: { borderRadius: 999, overflow: "hidden" },
    titleCapsule: {
      flexDirection: "row",
      alignItems: "center",
      gap: 8,
      maxWidth: 220,
      minHeight: HEADER_CONTROL_SIZE,
      paddingStart: 14,
      paddingEnd: 10,
      borderRadius: 999,
    },
    titleCapsuleFill: { backgroundColor: glassFill },
    title: { flexShrink: 1, ...typeScale.cardTitle, color: foreground },
    headerActions: { flexDirection: "row", alignItems: "center", gap: 20 },
    circleButton: { flex: 1, borderRadius: 999, alignItems: "center", justifyContent: "center" },
    composerFill: {
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: glassStroke,
      backgroundColor: glassFill,
    },
    statusBarFade: {
      position: "absolute",
      top: 0,
      left: 0,
      right: 0,
      experimental_backgroundImage: `linear-gradient(to bottom, ${background} 0%, ${background} 60%, ${clear} 100%)`,
    },
    composerFade: {
      position: "absolute",
      bottom: "100%",
      left: -20,
      right: -20,
      height: 24,
      experimental_backgroundImage: `linear-gradient(to top, ${background} 0%, ${clear} 100%)`,
    },
  });
}
