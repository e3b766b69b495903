/** Says below the newest message who is at work, and on what. */
import { StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { BotDotStack } from "@/ui/bots/BotDotStack";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useTextScale } from "@/ui/theme/useTextScale";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { MAX_FONT_SCALE, typeScale } from "@/ui/tokens/tokens";

export interface WorkingBot {
  id: string;
  name: string;
  color: string;
  status: string;
}

interface WorkingBots {
  bots: readonly WorkingBot[];
  label: string;
}

export function ThreadWorkingFooter({ bots, label }: WorkingBots) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const [first, ...others] = bots;
  const minHeight = PADDING + typeScale.body.lineHeight * useTextScale();
  if (!first) return null;
  const announcement =
    others.length === 0
      ? t("{name} is working", { name: first.name || t("Agent") })
      : t("{count} agents working", { count: String(bots.length) });
  return (
    <View accessible accessibilityLabel={announcement} style={[styles.footer, { minHeight }]}>
      <ActivityMark bots={bots} label={label} />
    </View>
  );
}

export function ActivityMark({ bots, label }: WorkingBots) {
  const styles = useThemedStyles(createStyles);
  const members = bots.map(({ id, color }) => ({ botId: id, color }));
  return (
    <View style={styles.mark}>
      <BotDotStack members={members} size={8} />
      {label !== "" && (
        <Text numberOfLines={1} maxFontSizeMultiplier={MAX_FONT_SCALE} style={styles.label}>
          {label}
        </Text>
      )}
    </View>
  );
}

/** With it the footer is as high as the first line of the answer that takes its place. */
const PADDING = 20;

const createStyles = () =>
  StyleSheet.create({
    footer: { marginTop: 12, justifyContent: "center" },
    mark: { flexDirection: "row", alignItems: "center", gap: 8 },
    label: { ...typeScale.secondary, color: mobileTokens().mutedForeground, flexShrink: 1 },
  });
