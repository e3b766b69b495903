/**
 * What the user can do to a chat from the inbox. Each request goes to the chat's own space, which
 * need not be the selected one.
 */

import { removeFromSearchInbox } from "@/client/chats/inboxSnapshot";
import { alertFailure } from "@/client/errors/alertFailure";
import { dismissThreadNotifications } from "@/client/notifications/shownNotifications";
import { tellNotifyChange } from "@/client/notifications/tellNotifyChange";
import { rpc } from "@/client/rpc/rpc";
import { rememberSession } from "@/client/server/place";
import { captureApiRequestContext } from "@/client/server/requestContext";
import { selectedSpaceId } from "@/client/server/selectedSpace";

import type { ProcedureInput, ProcedurePath, ProcedureReply } from "@/contract/procedures/types";
import { t } from "@/i18n/translate";
import { createStore } from "@/shared/state/store";
import { confirmDeleteSection } from "../organize/confirmDeleteSection";
import type { ChatPatch } from "../organize/OrganizeActions";
import type { Inbox } from "../session/Inbox";
import {
  type ChatKind,
  chatKey,
  chatTarget,
  createLatestQueue,
  type InboxRowAction,
} from "./readState";

export interface ActionableChat {
  id: string;
  spaceId: string;
  threadId?: string;
}

/** What has been done to chats and is not confirmed yet, by kind and id. */
export interface ChatMarks {
  unreadOverrides: ReadonlyMap<string, boolean>;
  archiving: ReadonlySet<string>;
}

/** A refusal in another space says nothing about the selected one, and leaves it selected. */
export async function chatRpc<P extends ProcedurePath>(
  spaceId: string | undefined,
  procedure: P,
  input: ProcedureInput<P>,
): Promise<ProcedureReply<P>> {
  if (!spaceId || spaceId === selectedSpaceId()) return rpc(procedure, input);
  const requestContext = await captureApiRequestContext(spaceId);
  return rpc(procedure, input, { requestContext, skipSpaceAuthRecovery: true });
}

export type ChatActions = ReturnType<typeof createChatActions>;

export function createChatActions(inbox: Inbox) {
  const marks = createStore<ChatMarks>({ unreadOverrides: new Map(), archiving: new Set() });
  const sendLatest = createLatestQueue<boolean>();

  function markUnread(key: string, unread: boolean | undefined) {
    const next = new Map(marks.get().unreadOverrides);
    if (unread === undefined) next.delete(key);
    else next.set(key, unread);
    marks.set({ ...marks.get(), unreadOverrides: next });
  }

  function markArchiving(key: string, isArchiving: boolean) {
    const next = new Set(marks.get().archiving);
    if (isArchiving) next.add(key);
    else next.delete(key);
    marks.set({ ...marks.get(), archiving: next });
  }

  async function setUnread(kind: ChatKind, chat: ActionableChat, unread: boolean) {
    const key = chatKey(kind, chat.id);
    const isSameSession = rememberSession();
    const send = async (value: boolean) => {
      const requestContext = await captureApiRequestContext(chat.spaceId || selectedSpaceId());
      if (!isSameSession()) return;
      const procedure = value ? "threads/markUnread" : "threads/markRead";
      await rpc(procedure, chatTarget(kind, chat.id), { requestContext });
      inbox.setUnread(kind, chat.id, value);
      await inbox.load();
    };
    markUnread(key, unread);
    if (!unread) dismissThreadNotifications(notificationTarget(kind, chat)).catch(() => {});
    try {
      await sendLatest(key, unread, send, () => markUnread(key, undefined));
    } catch (error) {
      if (isSameSession()) alertFailure(t("Could not update chat"), error);
    }
  }

  async function archive(kind: ChatKind, { id, spaceId }: ActionableChat) {
    const key = chatKey(kind, id);
    markArchiving(key, true);
    try {
      await (kind === "bot"
        ? chatRpc(spaceId, "bots/archive", { botId: id })
        : chatRpc(spaceId, "groups/archive", { groupId: id }));
      removeFromSearchInbox(id);
    } catch (error) {
      markArchiving(key, false);
      const isBot = kind === "bot";
      alertFailure(isBot ? t("Could not archive bot") : t("Could not update chat"), error);
    }
    await inbox.load();
    markArchiving(key, false);
  }

  /** Rejects when the server refuses. */
  async function updateChat(kind: ChatKind, chat: ActionableChat, patch: ChatPatch) {
    const { id, spaceId, threadId } = chat;
    const { notifyOnFinish: notify, ...others } = patch;
    if (kind === "group") await chatRpc(spaceId, "groups/update", { groupId: id, ...others });
    else await chatRpc(spaceId, "bots/update", { botId: id, ...patch });
    if (kind === "bot" && notify !== undefined) await tellNotifyChange(threadId, notify);
    await inbox.load();
  }

  async function removeSection(spaceId: string, sectionId: string) {
    await chatRpc(spaceId, "botSections/remove", { sectionId });
    await inbox.load();
  }

  return {
    marks,
    updateChat,

    async runRowAction(kind: ChatKind, chat: ActionableChat, action: InboxRowAction) {
      if (action === "archive") return archive(kind, chat);
      if (action === "read" || action === "unread") {
        return setUnread(kind, chat, action === "unread");
      }
      try {
        await updateChat(kind, chat, { pinned: action === "pin" });
      } catch (error) {
        alertFailure(t("Could not update chat"), error);
      }
    },

    async createSection(kind: ChatKind, { id, spaceId }: ActionableChat, name: string) {
      await chatRpc(spaceId, "botSections/create", { ...chatTarget(kind, id), name });
      await inbox.load();
    },

    async renameSection(spaceId: string, sectionId: string, name: string) {
      await chatRpc(spaceId, "botSections/update", { sectionId, name });
      await inbox.load();
    },

    removeSection,

    deleteSection(spaceId: string, section: { id: string; name: string }) {
      confirmDeleteSection(section, () => {
        removeSection(spaceId, section.id).catch((error) =>
          alertFailure(t("Could not delete section"), error),
        );
      });
    },
  };
}

const notificationTarget = (kind: ChatKind, { id, threadId }: ActionableChat) =>
  kind === "bot" && threadId ? { threadId } : chatTarget(kind, id);
