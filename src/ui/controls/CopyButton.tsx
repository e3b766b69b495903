/*
 * Draws a small icon button that hands the caller's copy function to useCopied and calls what the
 * hook returns when pressed. The hook's isCopied selects both the icon and the spoken label, so
 * the two change together.
 */
import { Pressable, StyleSheet } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { useMobileTokens } from "../theme/useTheme";
import { NativeSymbol } from "./NativeSymbol";
import { useCopied } from "./useCopied";

interface Props {
  /**
   * Heard by screen readers but not drawn. "Copied" takes its place while isCopied is true.
   */
  label: string;
  /**
   * Does the copying itself, so the button never sees the content.
   */
  copy: () => Promise<void>;
}

/** Stands at the end of what it copies. A check mark says that it has done so. */
export function CopyButton({ label, copy }: Props) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const { isCopied, copy: press } = useCopied(copy);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={isCopied ? t("Copied") : label}
      hitSlop={2}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      onPress={press}
    >
      {isCopied ? (
        <NativeSymbol android="checkmark" size={15} color={mutedForeground} />
      ) : (
        <NativeSymbol android="copy-outline" size={15} color={mutedForeground} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 40,
    height: 40,
    paddingRight: 10,
    alignItems: "flex-end",
    justifyContent: "center",
  },
  pressed: { opacity: 0.6 },
});
