import { memo } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { mimeBadgeLabel } from "@/client/files/fileNames";
import type { Bot } from "@/contract/bots/bots";
import { formatActivityRelativeTime } from "@/i18n/relativeTime";
import { useI18n } from "@/i18n/useI18n";
import { BotAvatar } from "@/ui/bots/BotAvatar";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { androidRipple, useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import type { ListedArtifact } from "./useArtifactList";

interface Props {
  artifact: ListedArtifact;
  /** Who made the file, where that isn't clear. */
  bot: Bot | undefined;
  onOpen: (artifact: ListedArtifact) => void;
  onDelete: (artifact: ListedArtifact) => void;
}

export const ArtifactRow = memo(function ArtifactRow({ artifact, bot, onOpen, onDelete }: Props) {
  const { t } = useI18n();
  const { card, foreground, mutedForeground } = useMobileTokens();
  const { name, description, mimeType, version, versionCount, createdAt } = artifact;
  const muted = { color: mutedForeground };
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={bot ? `${name}, ${bot.name}` : name}
      accessibilityHint={t("Long press to delete")}
      accessibilityActions={[{ name: "delete", label: t("Delete") }]}
      onAccessibilityAction={() => onDelete(artifact)}
      android_ripple={androidRipple()}
      onPress={() => onOpen(artifact)}
      onLongPress={() => onDelete(artifact)}
      style={styles.row}
    >
      <View style={[styles.tile, { backgroundColor: card }]}>
        <NativeSymbol
          android={mimeType === "text/html" ? "code-slash-outline" : "document-outline"}
          size={20}
          color={mutedForeground}
        />
      </View>
      <View style={styles.texts}>
        <View style={styles.line}>
          <Text numberOfLines={1} style={[styles.name, { color: foreground }]}>
            {name}
          </Text>
          {versionCount > 1 && <Badge text={`v${version}`} />}
          <Badge text={mimeBadgeLabel(mimeType)} />
        </View>
        {description ? (
          <Text numberOfLines={1} style={[typeScale.caption, muted]}>
            {description}
          </Text>
        ) : null}
        {/* The maker may be known only later. Nothing has to move for that. */}
        <View style={[styles.line, styles.origin]}>
          <Text style={[typeScale.caption, muted]}>{formatActivityRelativeTime(createdAt)}</Text>
          {bot && (
            <>
              <BotAvatar color={bot.color} avatarSet={bot.avatarSet} identity={bot.id} size={24} />
              <Text numberOfLines={1} style={[typeScale.caption, styles.bot, muted]}>
                {bot.name}
              </Text>
            </>
          )}
        </View>
      </View>
    </Pressable>
  );
});

function Badge({ text }: { text: string }) {
  const { accent, mutedForeground } = useMobileTokens();
  if (!text) return null;
  return (
    <View style={[styles.badge, { backgroundColor: accent }]}>
      <Text style={[styles.badgeText, { color: mutedForeground }]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  tile: {
    width: 44,
    height: 44,
    borderRadius: 12,
    alignItems: "center",
    justifyContent: "center",
  },
  texts: { flex: 1, gap: 4 },
  line: { flexDirection: "row", alignItems: "center", gap: 6 },
  origin: { minHeight: 24 },
  name: { ...typeScale.body, flexShrink: 1, fontWeight: fontWeight.medium },
  bot: { flexShrink: 1 },
  badge: { borderRadius: 6, paddingHorizontal: 6, paddingVertical: 1 },
  badgeText: { ...typeScale.footnote, fontWeight: fontWeight.semibold },
});
