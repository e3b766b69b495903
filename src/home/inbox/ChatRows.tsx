/** A bot and a group as the inbox lists them. Each is drawn again only when its record changes. */
import { memo } from "react";
import type { InboxBot, InboxGroup } from "@/client/chats/inboxSnapshot";
import { useI18n } from "@/i18n/useI18n";
import { isRunWorking } from "@/shared/runs/runStatus";
import { BotAvatar } from "@/ui/bots/BotAvatar";
import { BotAvatarStack } from "@/ui/bots/BotAvatarStack";
import { ConversationRow } from "./ConversationRow";
import { FALLBACK_COLOR } from "./homeStyles";
import { formatThreadTime, previewSnippet, ROW_PREVIEW_WORDS } from "./rowText";

const AVATAR_SIZE = 44;

export const joined = (...parts: (string | false)[]) => parts.filter(Boolean).join(", ");

interface BotRowProps {
  bot: InboxBot;
  /** Today's first moment, from which the time is told. */
  day: number;
  onPress: (bot: InboxBot) => void;
  onLongPress?: ((bot: InboxBot) => void) | undefined;
}

export const BotRow = memo(function BotRow({ bot, day, onPress, onLongPress }: BotRowProps) {
  const { t } = useI18n();
  const { id, name, color, avatarSet, notifyOnFinish, unread } = bot;
  const preview = previewSnippet(bot.preview, ROW_PREVIEW_WORDS) || t("No messages yet");
  const time = formatThreadTime(bot.updatedAt, day);
  const isSilenced = notifyOnFinish === false;
  return (
    <ConversationRow
      chatId={id}
      title={name}
      preview={preview}
      time={time}
      unread={unread}
      avatar={
        <BotAvatar
          color={color || FALLBACK_COLOR}
          avatarSet={avatarSet}
          identity={id}
          size={AVATAR_SIZE}
          muted={isSilenced}
        />
      }
      onPress={() => onPress(bot)}
      onLongPress={onLongPress && (() => onLongPress(bot))}
      accessibilityLabel={joined(
        name,
        isRunWorking(bot.status) && t("Working…"),
        isSilenced && t("notifications silenced"),
        unread && t("unread"),
        time,
        preview,
      )}
      accessibilityHint={onLongPress && t("Long press to pin, move, or silence notifications")}
    />
  );
});

interface GroupRowProps {
  group: InboxGroup;
  day: number;
  onPress: (group: InboxGroup) => void;
  onLongPress: (group: InboxGroup) => void;
}

export const GroupRow = memo(function GroupRow(props: GroupRowProps) {
  const { group, day, onPress, onLongPress } = props;
  const { t } = useI18n();
  const { id, name, members, unread } = group;
  const everybody = members.map((member) => member.name).join(", ");
  const preview = previewSnippet(group.preview, ROW_PREVIEW_WORDS) || everybody;
  const time = formatThreadTime(group.updatedAt, day);
  return (
    <ConversationRow
      chatId={id}
      title={name}
      preview={preview}
      time={time}
      unread={unread}
      avatar={<BotAvatarStack members={members} max={2} size={30} width={AVATAR_SIZE} />}
      onPress={() => onPress(group)}
      onLongPress={() => onLongPress(group)}
      accessibilityLabel={joined(name, unread && t("unread"), time, preview)}
      accessibilityHint={t("Long press to pin or move to a section")}
    />
  );
});
