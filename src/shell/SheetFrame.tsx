/** A sheet with its header. Android leaves the header out of sheets, and with it their buttons. */
import type { NativeStackNavigationOptions } from "expo-router/native-stack";
import { HeaderHeightContext } from "expo-router/react-navigation";
import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useLargerText } from "@/ui/controls/textScaling";
import { HEADER_CONTROL_SIZE, HEADER_TITLE_MAX_FONT_SCALE } from "@/ui/header/threadHeader";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";

interface SheetFrameProps {
  options: NativeStackNavigationOptions;
  children: ReactNode;
}

export function SheetFrame({ options, children }: SheetFrameProps) {
  const { background, foreground } = useMobileTokens();
  const { top } = useSafeAreaInsets();
  const { title, headerLeft, headerRight } = options;
  const item = { tintColor: foreground, canGoBack: true };
  // Large text leaves no room for the title between the buttons.
  const isBelow = useLargerText();
  const heading = (
    <Text
      accessibilityRole="header"
      numberOfLines={1}
      maxFontSizeMultiplier={HEADER_TITLE_MAX_FONT_SCALE}
      style={[typeScale.headline, styles.title, { color: foreground }]}
    >
      {title}
    </Text>
  );
  return (
    <View style={[styles.sheet, { backgroundColor: background }]}>
      <View style={styles.header}>
        <View style={styles.side}>{headerLeft?.(item)}</View>
        {!isBelow && heading}
        <View style={[styles.side, styles.end]}>{headerRight?.(item)}</View>
      </View>
      {isBelow && heading}
      {/* The keyboard lifts the sheet to the status bar. From there its page finds the keyboard. */}
      <HeaderHeightContext value={top}>{children}</HeaderHeightContext>
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: { flex: 1 },
  header: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: HEADER_CONTROL_SIZE + 12,
    paddingHorizontal: 16,
  },
  // Equal sides keep the title in the middle.
  side: { flexGrow: 1, flexBasis: 0, alignItems: "flex-start" },
  end: { alignItems: "flex-end" },
  title: { flexShrink: 1, textAlign: "center" },
});
