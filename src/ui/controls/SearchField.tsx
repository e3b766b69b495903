/** Narrows the list below it. */
import { Pressable, StyleSheet, TextInput, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { native, useMobileTokens } from "../theme/useTheme";
import { NativeSymbol } from "./NativeSymbol";

interface Props {
  label: string;
  value: string;
  onChange: (text: string) => void;
}

export function SearchField({ label, value, onChange }: Props) {
  const { t } = useI18n();
  const { foreground, mutedForeground } = useMobileTokens();
  return (
    <View style={[styles.field, { backgroundColor: native.groupedCell }]}>
      <NativeSymbol android="search" size={18} color={mutedForeground} />
      <TextInput
        accessibilityLabel={label}
        placeholder={label}
        placeholderTextColor={native.tertiaryLabel}
        returnKeyType="search"
        autoCapitalize="none"
        autoCorrect={false}
        value={value}
        onChangeText={onChange}
        style={[styles.text, { color: foreground }]}
      />
      {value !== "" && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t("Clear search")}
          hitSlop={13}
          onPress={() => onChange("")}
        >
          <NativeSymbol android="close-circle" size={18} color={mutedForeground} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    minHeight: 44,
    borderRadius: 22,
    paddingHorizontal: 14,
  },
  text: { flex: 1, minHeight: 44, fontSize: 16, paddingVertical: 8 },
});
