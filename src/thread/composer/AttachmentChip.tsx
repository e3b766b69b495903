import { Image } from "expo-image";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useMobileTokens } from "@/ui/theme/useTheme";
import type { PendingAttachment } from "../attachments/pendingAttachments";

interface ChipProps {
  attachment: Pick<PendingAttachment, "name" | "previewUri">;
  onRemove: () => void;
}

/** A file that waits to be sent. */
export function AttachmentChip({ attachment, onRemove }: ChipProps) {
  const { name, previewUri } = attachment;
  const { t } = useI18n();
  const { card, foreground, mutedForeground } = useMobileTokens();
  return (
    <View style={[styles.chip, { backgroundColor: card }]}>
      {previewUri ? (
        <Image source={previewUri} contentFit="cover" style={styles.preview} />
      ) : (
        <NativeSymbol android="attach" size={16} color={mutedForeground} />
      )}
      <Text numberOfLines={1} style={[styles.name, { color: foreground }]}>
        {name}
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t("Remove {name}", { name })}
        hitSlop={12}
        onPress={onRemove}
      >
        <NativeSymbol android="close" size={14} color={mutedForeground} />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  chip: {
    minHeight: 40,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    paddingHorizontal: 10,
    borderRadius: 14,
  },
  preview: { width: 28, height: 28, borderRadius: 6 },
  name: { maxWidth: 140, fontSize: 13 },
});
