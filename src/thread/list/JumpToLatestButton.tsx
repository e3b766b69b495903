/** Floats over the list while its newest message is out of sight, with a dot if that is new. */
import { Pressable, StyleSheet, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useThemedStyles } from "@/ui/theme/useTheme";

const SIZE = 44;
/** A finger that just misses it presses nothing beneath. */
const AROUND = 8;

export function JumpToLatestButton({ unread, onPress }: { unread: boolean; onPress: () => void }) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const label = unread ? t("Jump to latest, new messages") : t("Jump to latest");
  return (
    <View style={styles.place}>
      <ScrollToBottomButton accessibilityLabel={label} onPress={onPress} />
      {unread && <View style={styles.dot} />}
    </View>
  );
}

export function ScrollToBottomButton({
  accessibilityLabel,
  onPress,
}: {
  accessibilityLabel: string;
  onPress: () => void;
}) {
  const styles = useThemedStyles(createStyles);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      android_ripple={{ borderless: true, radius: SIZE / 2 }}
      onPress={onPress}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <NativeSymbol android="chevron-down" size={20} />
    </Pressable>
  );
}

function createStyles() {
  const { glassFill, glassStroke, primary } = mobileTokens();
  return StyleSheet.create({
    place: { position: "absolute", bottom: 12, end: 0, paddingTop: AROUND, paddingStart: AROUND },
    button: {
      width: SIZE,
      height: SIZE,
      borderRadius: SIZE / 2,
      alignItems: "center",
      justifyContent: "center",
      backgroundColor: glassFill,
      borderColor: glassStroke,
      borderWidth: StyleSheet.hairlineWidth,
      boxShadow: "0 2px 8px rgba(0, 0, 0, 0.12)",
    },
    pressed: { opacity: 0.6 },
    dot: {
      position: "absolute",
      top: AROUND + 2,
      end: 2,
      width: 8,
      height: 8,
      borderRadius: 4,
      backgroundColor: primary,
      pointerEvents: "none",
    },
  });
}
