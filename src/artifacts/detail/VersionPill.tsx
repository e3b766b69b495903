import { Pressable, StyleSheet, Text } from "react-native";
import { formatActivityRelativeTime } from "@/i18n/relativeTime";
import { useI18n } from "@/i18n/useI18n";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { presentMessageActionSheet } from "@/ui/sheets/actionSheet";
import { androidRipple, useMobileTokens, useResolvedAppearance } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { ArtifactVersion } from "./useArtifact";

interface Props {
  shown: Pick<ArtifactVersion, "id" | "version" | "createdAt">;
  versions: readonly ArtifactVersion[];
  onSelect: (id: string) => void;
}

const labelOf = ({ version, createdAt }: Pick<ArtifactVersion, "version" | "createdAt">) =>
  `v${version} (${formatActivityRelativeTime(createdAt)})`;

/** Names the version that is shown, and offers the others. */
export function VersionPill({ shown, versions, onSelect }: Props) {
  const { t } = useI18n();
  const { card, foreground, mutedForeground } = useMobileTokens();
  const colorScheme = useResolvedAppearance();
  const choose = () =>
    presentMessageActionSheet({
      title: t("Versions"),
      actions: versions.map((version) => ({
        text: labelOf(version),
        onPress: () => onSelect(version.id),
      })),
      selected: versions.findIndex(({ id }) => id === shown.id),
      colorScheme,
      cancel: t("Cancel"),
      more: t("More"),
    });
  return (
    <Pressable
      accessibilityRole="button"
      hitSlop={4}
      onPress={choose}
      android_ripple={androidRipple()}
      style={[styles.pill, { backgroundColor: card }]}
    >
      <Text style={[typeScale.secondary, { color: foreground }]}>{labelOf(shown)}</Text>
      <NativeSymbol android="chevron-down" size={14} color={mutedForeground} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  pill: {
    alignSelf: "flex-start",
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    minHeight: 36,
    borderRadius: 18,
    paddingHorizontal: 14,
    overflow: "hidden",
  },
});
