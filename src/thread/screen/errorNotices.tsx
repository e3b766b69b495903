/** Says in the chat what went wrong, and what can be done about it. */
import { Pressable, StyleSheet, Text, View } from "react-native";
import { monthAndDay } from "@/i18n/relativeTime";
import { useI18n } from "@/i18n/useI18n";
import { RunErrorAction, type RunErrorRecovery } from "@/messages/runError";
import { AlertView } from "@/ui/controls/AlertView";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useTextScale } from "@/ui/theme/useTextScale";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";

interface NoticeProps {
  error?: string | undefined;
  summary?: string | undefined;
  resetAt?: number | undefined;
  onDetails?: (() => void) | undefined;
  action?: RunErrorRecovery | undefined;
}

export function ThreadErrorNotice({ error, summary, resetAt, onDetails, action }: NoticeProps) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const textScale = useTextScale();
  const headline = summary || error;
  if (!headline) return null;
  const detail = summary && error;
  // Limits are counted in days of universal time.
  const reset =
    resetAt !== undefined && resetAt > Date.now() && monthAndDay(new Date(resetAt), "UTC");
  const hasBody = detail || reset || action || (summary && onDetails);
  return (
    <AlertView style={styles.card}>
      <View style={styles.row}>
        <View style={[styles.mark, { width: 18 * textScale }]}>
          <NativeSymbol android="warning" size={15 * textScale} color={styles.warning.color} />
        </View>
        <Text style={styles.headline}>{headline}</Text>
      </View>
      {hasBody && (
        <View style={[styles.body, { marginStart: 18 * textScale + 8 }]}>
          {detail ? <Text style={styles.muted}>{detail}</Text> : null}
          {reset && <Text style={styles.muted}>{t("Resets {date}.", { date: reset })}</Text>}
          {action && <RunErrorAction {...action} />}
          {summary && onDetails && (
            <Pressable accessibilityRole="button" hitSlop={12} onPress={onDetails}>
              <Text style={styles.link}>{t("Details")}</Text>
            </Pressable>
          )}
        </View>
      )}
    </AlertView>
  );
}

interface FetchNoticeProps {
  error: string | null;
  showingSaved: boolean;
}

export function ThreadFetchErrorNotice({ error, showingSaved }: FetchNoticeProps) {
  const { t } = useI18n();
  const saved = t("Couldn't refresh — showing the last loaded messages.");
  return (
    <GentleHeight>
      {error && (
        <View style={{ marginBottom: 24 }}>
          <ThreadErrorNotice error={showingSaved ? saved : error} />
        </View>
      )}
    </GentleHeight>
  );
}

const createStyles = () => {
  const { card, border, foreground, mutedForeground, link, warning } = mobileTokens();
  return StyleSheet.create({
    card: {
      marginTop: 12,
      padding: 14,
      borderRadius: 16,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: border,
      backgroundColor: card,
      gap: 8,
    },
    row: { flexDirection: "row", gap: 8 },
    mark: { paddingTop: 2, alignItems: "center" },
    headline: {
      flex: 1,
      color: foreground,
      fontSize: 15,
      lineHeight: 20,
      fontWeight: fontWeight.semibold,
    },
    body: { gap: 8, alignItems: "flex-start" },
    muted: { ...typeScale.caption, color: mutedForeground },
    link: { color: link, fontSize: 15, fontWeight: fontWeight.semibold },
    warning: { color: warning },
  });
};
