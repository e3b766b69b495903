/** Narrows the list below it. */
import { type RefObject, useRef } from "react";
import { Pressable, StyleSheet, TextInput, type TextInputProps, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { keyboard } from "@/platform/keyboard";
import { native, useMobileTokens, useResolvedAppearance } from "../theme/useTheme";
import { typeScale } from "../tokens/tokens";
import { NativeSymbol } from "./NativeSymbol";

interface Props extends Pick<TextInputProps, "autoFocus" | "maxLength"> {
  ref?: RefObject<TextInput | null>;
  label: string;
  clearLabel?: string;
  value: string;
  onChange: (text: string) => void;
}

export function SearchField({ ref, label, clearLabel, value, onChange, ...input }: Props) {
  const { t } = useI18n();
  const { foreground, mutedForeground } = useMobileTokens();
  const keyboardAppearance = useResolvedAppearance();
  const own = useRef<TextInput>(null);
  const field = ref ?? own;
  const clear = () => {
    onChange("");
    keyboard.openFor(field.current);
  };
  return (
    <View style={[styles.field, { backgroundColor: native.groupedCell }]}>
      <NativeSymbol android="search" size={18} color={mutedForeground} />
      <TextInput
        ref={field}
        {...input}
        accessibilityLabel={label}
        placeholder={label}
        placeholderTextColor={native.tertiaryLabel}
        returnKeyType="search"
        keyboardAppearance={keyboardAppearance}
        autoCapitalize="none"
        autoCorrect={false}
        value={value}
        onChangeText={onChange}
        style={[typeScale.body, styles.text, { color: foreground }]}
      />
      {value !== "" && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={clearLabel ?? t("Clear search")}
          hitSlop={13}
          onPress={clear}
        >
          <NativeSymbol android="close-circle" size={18} color={mutedForeground} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    flexGrow: 1,
    flexShrink: 1,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    minHeight: 44,
    borderRadius: 22,
    paddingHorizontal: 14,
  },
  text: { flex: 1, minWidth: 0, minHeight: 44, paddingVertical: 8 },
});
