/** Above the chats: what the bots are doing now, and what they have just done. */
import { router } from "expo-router";
import { useMemo } from "react";
import { StyleSheet, Text, View } from "react-native";
import type { InboxBot, InboxSpace } from "@/client/chats/inboxSnapshot";
import type { RunActivityRow } from "@/contract/thread/runLists";
import { formatActivityRelativeTime } from "@/i18n/relativeTime";
import { useI18n } from "@/i18n/useI18n";
import { BotAvatar } from "@/ui/bots/BotAvatar";
import { native, useThemedStyles } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { ConversationRow } from "../inbox/ConversationRow";
import { FALLBACK_COLOR } from "../inbox/homeStyles";
import { activityPreview, activityStatusLabel } from "./activityTexts";
import type { SpaceActivity } from "./spaceActivity";

interface ActivitySectionProps {
  activity: SpaceActivity;
  /** All spaces: a chat that was opened since then may have selected another one. */
  spaces: readonly InboxSpace[];
}

export function ActivitySection({ activity, spaces }: ActivitySectionProps) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const byId = useMemo(
    () => new Map(spaces.flatMap(({ bots }) => bots.map((bot) => [bot.id, bot]))),
    [spaces],
  );
  const part = (title: string, runs: readonly RunActivityRow[]) =>
    runs.length > 0 && (
      <View style={styles.part}>
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        {runs.map((run) => (
          <ActivityRow key={run.runId} run={run} bot={byId.get(run.botId)} />
        ))}
      </View>
    );
  return (
    <View style={styles.section}>
      {part(t("Now"), activity.active)}
      {part(t("Recent"), activity.recent)}
    </View>
  );
}

function ActivityRow({ run, bot }: { run: RunActivityRow; bot: InboxBot | undefined }) {
  const { t } = useI18n();
  const { botId, botName, groupId, groupName } = run;
  const title = [botName, groupName].filter(Boolean).join(", ");
  const status = activityStatusLabel(run.status);
  const preview = activityPreview(run);
  const place = bot && { spaceId: bot.spaceId };
  const open = () =>
    groupId
      ? router.push({
          pathname: "/group-thread",
          params: { groupId, name: groupName ?? t("Group"), ...place },
        })
      : router.push({ pathname: "/thread", params: { botId, name: botName, ...place } });
  return (
    <ConversationRow
      title={title}
      preview={preview ? `${status}: ${preview}` : status}
      time={formatActivityRelativeTime(run.updatedAt)}
      avatar={
        <BotAvatar
          color={bot?.color || FALLBACK_COLOR}
          avatarSet={bot?.avatarSet}
          identity={botId}
          size={44}
        />
      }
      onPress={open}
      accessibilityLabel={`${title}, ${status}`}
    />
  );
}

const createStyles = () =>
  StyleSheet.create({
    section: {
      gap: 4,
      paddingBottom: 4,
      marginBottom: 4,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: native.fillPressed,
    },
    part: { paddingTop: 12 },
    title: {
      color: native.secondaryLabel,
      ...typeScale.secondary,
      paddingHorizontal: 16,
      paddingBottom: 4,
    },
  });
