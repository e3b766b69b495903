import { useEffect, useRef, useState } from "react";
import { Pressable, StyleSheet } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { clipboard } from "@/platform/clipboard";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useMobileTokens } from "@/ui/theme/useTheme";

const COPIED_MS = 2_000;

/** Stands beside a block of code. A check mark says that the code was copied. */
export function CodeCopyButton({ code }: { code: string }) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const [isCopied, setCopied] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const copy = async () => {
    try {
      await clipboard.writeText(code);
    } catch {
      return;
    }
    setCopied(true);
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setCopied(false), COPIED_MS);
  };
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={isCopied ? t("Copied") : t("Copy code")}
      hitSlop={2}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      onPress={copy}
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
