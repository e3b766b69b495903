import { Pressable, StyleSheet } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { NativeSymbol } from "../controls/NativeSymbol";
import { useMobileTokens } from "../theme/useTheme";

/** The round button in the corner of a sheet. */
export function SheetCloseButton({ onPress }: { onPress: () => void }) {
  const { t } = useI18n();
  const { accent, mutedForeground } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t("Close")}
      hitSlop={7}
      style={[styles.button, { backgroundColor: accent }]}
      onPress={onPress}
    >
      <NativeSymbol android="close" size={18} color={mutedForeground} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 30,
    height: 30,
    borderRadius: 15,
    alignItems: "center",
    justifyContent: "center",
  },
});
