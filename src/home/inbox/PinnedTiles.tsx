/** The chats that the user keeps at hand, three on a line above all others. */
import { memo, type ReactNode, useContext } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import type { InboxBot, InboxGroup } from "@/client/chats/inboxSnapshot";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { BotAvatar } from "@/ui/bots/BotAvatar";
import { BotAvatarStack } from "@/ui/bots/BotAvatarStack";
import { LeftOutIfBroken } from "@/ui/layout/LeftOutIfBroken";
import { native, useThemedStyles } from "@/ui/theme/useTheme";
import { SelectedChatContext } from "./ConversationRow";
import { createHomeStyles, FALLBACK_COLOR } from "./homeStyles";
import { type InboxChat, inboxItemKey } from "./inboxItems";
import {
  type ChatKind,
  INBOX_ROW_ACTIONS,
  type InboxRowAction,
  inboxRowActionList,
} from "./readState";

export interface ChatHandlers {
  openBot: (bot: InboxBot) => void;
  openGroup: (group: InboxGroup) => void;
  organizeBot: (bot: InboxBot) => void;
  organizeGroup: (group: InboxGroup) => void;
  runRowAction: (kind: ChatKind, chat: InboxBot | InboxGroup, action: InboxRowAction) => void;
}

interface PinnedTilesProps {
  chats: readonly InboxChat[];
  handlers: ChatHandlers;
}

export function PinnedTiles({ chats, handlers }: PinnedTilesProps) {
  return (
    <View style={styles.tiles}>
      {chats.map((chat) => (
        <LeftOutIfBroken key={inboxItemKey(chat)}>
          {chat.type === "bot" ? (
            <BotTile bot={chat.bot} handlers={handlers} />
          ) : (
            <GroupTile group={chat.group} handlers={handlers} />
          )}
        </LeftOutIfBroken>
      ))}
    </View>
  );
}

const BotTile = memo(function BotTile(props: { bot: InboxBot; handlers: ChatHandlers }) {
  const { bot, handlers } = props;
  const { id, color, avatarSet, notifyOnFinish } = bot;
  return (
    <Tile
      chat={bot}
      onPress={() => handlers.openBot(bot)}
      onLongPress={() => handlers.organizeBot(bot)}
      onAction={(action) => handlers.runRowAction("bot", bot, action)}
    >
      <BotAvatar
        color={color || FALLBACK_COLOR}
        avatarSet={avatarSet}
        identity={id}
        size={56}
        muted={notifyOnFinish === false}
      />
    </Tile>
  );
});

const GroupTile = memo(function GroupTile(props: { group: InboxGroup; handlers: ChatHandlers }) {
  const { group, handlers } = props;
  return (
    <Tile
      chat={group}
      onPress={() => handlers.openGroup(group)}
      onLongPress={() => handlers.organizeGroup(group)}
      onAction={(action) => handlers.runRowAction("group", group, action)}
    >
      <BotAvatarStack members={group.members} size={34} />
    </Tile>
  );
});

interface TileProps {
  chat: InboxBot | InboxGroup;
  onPress: () => void;
  onLongPress: () => void;
  onAction: (action: InboxRowAction) => void;
  children: ReactNode;
}

function Tile({ chat, onPress, onLongPress, onAction, children }: TileProps) {
  useI18n();
  const themed = useThemedStyles(createStyles);
  const { pressed: pressedStyle } = useThemedStyles(createHomeStyles);
  const isSelected = useContext(SelectedChatContext) === chat.id;
  const actions = inboxRowActionList(chat);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={chat.name}
      // Android would go on saying a value that has gone.
      aria-valuetext={chat.unread ? t("unread") : ""}
      accessibilityState={{ selected: isSelected }}
      aria-current={isSelected || undefined}
      accessibilityActions={actions.map((name) => ({
        name,
        label: t(INBOX_ROW_ACTIONS[name].label),
      }))}
      onAccessibilityAction={({ nativeEvent: { actionName } }) => {
        const action = actions.find((name) => name === actionName);
        if (action) onAction(action);
      }}
      onPress={onPress}
      onLongPress={onLongPress}
      style={({ pressed }) => [styles.tile, isSelected && themed.selected, pressed && pressedStyle]}
    >
      <View style={styles.face}>{children}</View>
      <Text numberOfLines={1} style={[themed.name, chat.unread && themed.unreadName]}>
        {chat.name}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: "row", flexWrap: "wrap", paddingHorizontal: 4, paddingBottom: 8 },
  tile: {
    width: "33.33%",
    alignItems: "center",
    gap: 8,
    paddingVertical: 12,
    paddingHorizontal: 8,
    borderRadius: 16,
  },
  face: { height: 56, justifyContent: "center" },
});

const createStyles = () =>
  StyleSheet.create({
    selected: { backgroundColor: native.fillPressed },
    name: {
      color: native.secondaryLabel,
      fontSize: 13,
      lineHeight: 17,
      fontWeight: "500",
      textAlign: "center",
      alignSelf: "stretch",
    },
    unreadName: { color: native.label, fontWeight: "700" },
  });
