/** Header options that several stacks and screens share. */
import { Pressable, StyleSheet, Text } from "react-native";
import { useTextScale } from "../theme/useTextScale";
import { native, useMobileTokens } from "../theme/useTheme";
import { typeScale } from "../tokens/tokens";

/** Android's header keeps this room by itself. The browser's, which alone reads it, does not. */
const EDGE = 16;
export const leadingItemOptions = { headerLeftContainerStyle: { paddingStart: EDGE } };

const TITLE_SIZE = 20;
const MOST_GROWTH = 1.1;

/**
 * For text in a header, which has one line for a title and buttons. With the device's text size it
 * grows only a little, so that it isn't cut off. Android takes only whole sizes.
 */
export function useHeaderTextSize(size = TITLE_SIZE) {
  const scale = useTextScale();
  return Math.round((size * Math.min(scale, MOST_GROWTH)) / scale);
}

/** Headers stand above the content, and never over it. A long title leaves room for the buttons. */
export const floatingHeaderOptions = () => ({
  headerTitleContainerStyle: { flexShrink: 1 },
  headerRightContainerStyle: { paddingHorizontal: EDGE, flexBasis: "auto" as const },
});

/** What the pages of both stacks have in common. */
export function usePageOptions() {
  const { background, foreground } = useMobileTokens();
  const fontSize = useHeaderTextSize();
  return {
    headerStyle: { backgroundColor: background },
    ...floatingHeaderOptions(),
    headerTitleStyle: { fontSize },
    headerTintColor: foreground,
    headerShadowVisible: false,
    headerBackButtonDisplayMode: "minimal",
    contentStyle: { backgroundColor: native.page },
  } as const;
}

/** The title stands in the middle, since both sides keep the same room. */
export const centredTitleOptions = {
  headerTitleAlign: "center",
  headerLeftContainerStyle: { paddingEnd: EDGE },
  headerRightContainerStyle: { paddingEnd: EDGE },
} as const;
export const glassHeaderOptions = (title: string) => ({ title });

interface TextButtonProps {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  side: "leading" | "trailing";
}

export function HeaderTextButton({ label, onPress, disabled = false, side }: TextButtonProps) {
  useMobileTokens();
  const fontSize = useHeaderTextSize(typeScale.body.fontSize);
  const fontWeight = side === "trailing" ? "600" : "400";
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      hitSlop={8}
      onPress={onPress}
      style={[styles.button, styles[side], disabled && styles.disabled]}
    >
      <Text style={{ color: native.label, fontSize, fontWeight }}>{label}</Text>
    </Pressable>
  );
}

/** The title stands in the middle of what the button leaves. Side by side they'd be one sentence. */
export const cancelHeaderOptions = (label: string, onPress: () => void) => ({
  headerTitleAlign: "center" as const,
  headerLeftContainerStyle: { paddingStart: EDGE, flexBasis: "auto" as const },
  headerTitleContainerStyle: { flexShrink: 1, marginHorizontal: 0 },
  headerBackVisible: false,
  headerLeft: () => <HeaderTextButton side="leading" label={label} onPress={onPress} />,
});

export const trailingHeaderOptions = (label: string, onPress: () => void, disabled = false) => ({
  headerRight: () => (
    <HeaderTextButton side="trailing" label={label} onPress={onPress} disabled={disabled} />
  ),
});

const styles = StyleSheet.create({
  button: { paddingVertical: 8 },
  leading: { paddingEnd: 20 },
  trailing: { paddingStart: 20 },
  disabled: { opacity: 0.4 },
});
