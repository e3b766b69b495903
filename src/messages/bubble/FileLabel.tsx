/** A file by its ending, its name and its size. */
import { ActivityIndicator, type ColorValue, StyleSheet, Text, View } from "react-native";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { formatFileSize } from "@/shared/display/fileSize";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import { fileBadge } from "./bubbleRules";

interface Props {
  name: string;
  /** In bytes. */
  size?: number;
  isLoading?: boolean;
  color: ColorValue;
  tile: ColorValue;
}

export function FileLabel({ name, size, isLoading = false, color, tile }: Props) {
  useI18n();
  const badge = fileBadge(name);
  return (
    <View style={styles.file}>
      <View style={[styles.tile, { backgroundColor: tile }]}>
        {isLoading ? (
          <ActivityIndicator color={color} />
        ) : (
          <NativeSymbol android="document-text-outline" size={20} color={color} />
        )}
        {badge !== "" && !isLoading && (
          <Text maxFontSizeMultiplier={1} style={[styles.badge, { color }]}>
            {badge}
          </Text>
        )}
      </View>
      <View style={styles.text}>
        <Text numberOfLines={1} style={[typeScale.secondary, { color }]}>
          {name}
        </Text>
        {/* Its line is there already while the file is on its way. */}
        <Text style={[typeScale.footnote, styles.faint, { color }]}>
          {isLoading ? t("Loading…") : formatFileSize(size) || " "}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  file: { flexDirection: "row", alignItems: "center", gap: 12, minWidth: 200 },
  tile: {
    width: 44,
    height: 44,
    borderRadius: 10,
    alignItems: "center",
    justifyContent: "center",
  },
  badge: { fontSize: 9, lineHeight: 11, fontWeight: fontWeight.semibold },
  text: { flexShrink: 1, gap: 2 },
  faint: { opacity: 0.7 },
});
