/** What stands between the messages: the time, and the line where the unread ones begin. */
import { StyleSheet, Text, View } from "react-native";
import { useToday } from "@/client/screen/useToday";
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { useI18n } from "@/i18n/useI18n";
import { formatTimeSeparator } from "@/shared/thread/separators";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";

export function TimeSeparator({ createdAt }: { createdAt: string | undefined }) {
  const { t, locale } = useI18n();
  const styles = useThemedStyles(createStyles);
  const today = useToday();
  if (!createdAt) return null;
  const words = { today: t("Today"), yesterday: t("Yesterday") };
  return (
    <Text accessibilityRole="header" style={styles.time}>
      {formatTimeSeparator(createdAt, dateLocaleForUi(locale), words, new Date(today))}
    </Text>
  );
}

export function UnreadDivider({ afterSeparator = false }: { afterSeparator?: boolean }) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  return (
    <View
      accessible
      accessibilityLabel={t("New messages")}
      style={[styles.divider, afterSeparator && styles.dividerAfterTime]}
    >
      <View style={styles.line} />
      <Text style={styles.newLabel}>{t("New")}</Text>
      <View style={styles.line} />
    </View>
  );
}

function createStyles() {
  const { faintForeground, unread } = mobileTokens();
  return StyleSheet.create({
    time: {
      ...typeScale.footnote,
      color: faintForeground,
      textAlign: "center",
      marginVertical: 12,
      userSelect: "none",
    },
    divider: {
      flexDirection: "row",
      alignItems: "center",
      gap: 8,
      marginTop: 14,
      marginBottom: 8,
    },
    dividerAfterTime: { marginTop: 0 },
    line: { flex: 1, height: 1, backgroundColor: unread, opacity: 0.5 },
    newLabel: {
      ...typeScale.footnote,
      color: unread,
      fontWeight: fontWeight.semibold,
      letterSpacing: 0.5,
      textTransform: "uppercase",
    },
  });
}
