/** What the header of an open chat says and does. The frame draws it. */

import { router, useNavigation, useRoute } from "expo-router";
import { useCallback, useLayoutEffect, useState } from "react";
import { Modal, Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { confirmDeleteBot, restoreArchivedChat } from "@/client/chats/archivedChats";
import { removeFromSearchInbox } from "@/client/chats/inboxSnapshot";
import { alertFailure } from "@/client/errors/alertFailure";
import { rpc } from "@/client/rpc/rpc";
import type { GroupMember } from "@/contract/bots/groups";
import { t } from "@/i18n/translate";
import type { ThreadIds } from "@/messages/types";
import { dialogs } from "@/platform/dialogs";
import { type ChatTitleBot, chatTitleRoute, publishChatTitle } from "@/ui/header/chatTitle";
import { Backdrop } from "@/ui/sheets/Backdrop";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useThemedStyles } from "@/ui/theme/useTheme";
import type { ThreadHistory } from "../types";

interface HeaderOptions extends ThreadIds {
  readOnly: boolean;
  displayName: string;
  titleBot: ChatTitleBot | undefined;
  titleName: string | undefined;
  groupMembers: readonly GroupMember[] | undefined;
  currentStatus: string | undefined;
  history: ThreadHistory;
}

export interface BotAction {
  text: string;
  destructive?: boolean;
  onPress: () => void;
}

export function useThreadHeader(options: HeaderOptions) {
  const { botId, groupId, readOnly, titleBot, titleName, groupMembers } = options;
  const { currentStatus, history } = options;
  const [botActionsOpen, setBotActionsOpen] = useState(false);
  const { isRestoring, restore } = useRestore(options);
  const { key } = useRoute();
  const composing = botId !== undefined && history.composingBots.split(",").includes(botId);
  useLayoutEffect(
    () =>
      publishChatTitle(key, {
        bot: titleBot,
        status: currentStatus,
        composing,
        name: titleName,
        members: groupMembers,
        opens: chatTitleRoute({ groupId, botId, name: titleName, readOnly }),
        openBotActions: () => setBotActionsOpen(botId !== undefined),
        restore,
        isRestoring,
      }),
    [
      key,
      titleBot,
      currentStatus,
      composing,
      titleName,
      groupMembers,
      groupId,
      botId,
      readOnly,
      restore,
      isRestoring,
    ],
  );
  return {
    botActions: botActions(options),
    botActionsOpen,
    closeBotActions: () => setBotActionsOpen(false),
  };
}

const failed = (title: string) => (error: unknown) => alertFailure(title, error);

/** An archived chat becomes an ordinary one on the spot. */
function useRestore({ botId, groupId }: ThreadIds) {
  const navigation = useNavigation<{ setParams: (params: { readOnly: string }) => void }>();
  const [isRestoring, setIsRestoring] = useState(false);
  const restore = useCallback(async () => {
    if (isRestoring) return;
    setIsRestoring(true);
    try {
      await restoreArchivedChat({ botId, groupId });
      // Changes the route of this chat, also when the user has gone on to another screen meanwhile.
      navigation.setParams({ readOnly: "0" });
    } catch (error) {
      failed(groupId ? t("Could not update chat") : t("Could not restore bot"))(error);
    } finally {
      setIsRestoring(false);
    }
  }, [navigation, botId, groupId, isRestoring]);
  return { isRestoring, restore };
}

function leaveForHome() {
  if (router.canDismiss()) router.dismissAll();
  // An inbox that is still there stays as it is. A chat that a link opened has none below it.
  router.dismissTo("/");
}

function botActions({ botId = "", readOnly, displayName, history }: HeaderOptions): BotAction[] {
  const name = displayName || t("Bot");
  const archive = async () => {
    try {
      await rpc("bots/archive", { botId });
      removeFromSearchInbox(botId);
      leaveForHome();
    } catch (error) {
      failed(t("Could not archive bot"))(error);
    }
  };
  const openComputer: BotAction = {
    text: t("Open computer"),
    onPress: () => router.push({ pathname: "/computer", params: { botId, name } }),
  };
  return [
    ...(readOnly || !botId ? [] : [openComputer]),
    {
      text: t("Profile"),
      onPress: () => router.push({ pathname: "/bot-profile", params: { botId, name } }),
    },
    {
      text: t("Chat settings"),
      onPress: () => router.push({ pathname: "/bot-settings", params: { botId } }),
    },
    {
      text: t("Clear conversation"),
      destructive: true,
      onPress: () => confirmClear(botId, history.clear),
    },
    { text: t("Archive"), onPress: () => void archive() },
    {
      text: t("Delete…"),
      destructive: true,
      onPress: () => confirmDeleteBot({ id: botId, name }, leaveForHome),
    },
  ];
}

function confirmClear(botId: string, onCleared: () => void) {
  const clear = async () => {
    if (!botId) return;
    try {
      await rpc("threads/clear", { botId });
      onCleared();
    } catch (error) {
      failed(t("Could not clear conversation"))(error);
    }
  };
  dialogs.alert(
    t("Clear conversation?"),
    t(
      "This removes every message and stops current work. The bot, computer, memory, and routines are kept.",
    ),
    [
      { text: t("Cancel"), style: "cancel" },
      { text: t("Clear"), style: "destructive", onPress: () => void clear() },
    ],
  );
}

interface ModalProps {
  actions: readonly BotAction[];
  onClose: () => void;
}

export function BotActionsModal({ actions, onClose }: ModalProps) {
  const styles = useThemedStyles(createModalStyles);
  return (
    <Modal transparent animationType="fade" onRequestClose={onClose}>
      <Backdrop onPress={onClose} />
      <View pointerEvents="box-none" style={styles.center}>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          accessibilityViewIsModal
          style={styles.card}
          contentContainerStyle={styles.rows}
        >
          {actions.map(({ text, destructive, onPress }) => (
            <Pressable
              key={text}
              accessibilityRole="button"
              onPress={() => {
                onClose();
                onPress();
              }}
              style={({ pressed }) => [styles.row, pressed && styles.pressed]}
            >
              <Text style={[styles.label, destructive && styles.destructive]}>{text}</Text>
            </Pressable>
          ))}
        </ScrollView>
      </View>
    </Modal>
  );
}

const createModalStyles = () => {
  const { popover, popoverForeground, destructive, accent } = mobileTokens();
  return StyleSheet.create({
    center: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24 },
    card: {
      // As high as the rows in it. On a phone that lies on its side it has to be scrolled.
      flexGrow: 0,
      width: "100%",
      maxWidth: 360,
      borderRadius: 24,
      backgroundColor: popover,
    },
    rows: { paddingVertical: 8 },
    row: { minHeight: 56, paddingHorizontal: 24, justifyContent: "center" },
    pressed: { backgroundColor: accent },
    label: { color: popoverForeground, fontSize: 16 },
    destructive: { color: destructive },
  });
};
