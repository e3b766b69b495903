/** Chats that were put away: finding them, bringing them back, and deleting chats for good. */

import { alertFailure } from "@/client/errors/alertFailure";
import type { Bot } from "@/contract/bots/bots";
import type { Group } from "@/contract/bots/groups";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";
import { rpc } from "../rpc/rpc";
import { type ApiRequestContext, captureApiRequestContext } from "../server/requestContext";
import { removeFromSearchInbox } from "./inboxSnapshot";

export interface ArchivedChats {
  /** Null when they could not be loaded. */
  bots: Bot[] | null;
  groups: Group[] | null;
  error?: unknown;
}

/** Those of the selected space, or of the one that the context names. */
export async function loadArchivedChats(
  signal?: AbortSignal,
  requestContext?: ApiRequestContext,
): Promise<ArchivedChats> {
  const options = {
    ...(signal && { signal }),
    ...(requestContext && { requestContext, skipSpaceAuthRecovery: true }),
  };
  const [bots, groups] = await Promise.allSettled([
    rpc("bots/listArchived", {}, options),
    rpc("groups/listArchived", {}, options),
  ]);
  const failed = [bots, groups].find(({ status }) => status === "rejected");
  return {
    bots: bots.status === "fulfilled" ? bots.value : null,
    groups: groups.status === "fulfilled" ? groups.value : null,
    ...(failed?.status === "rejected" && { error: failed.reason }),
  };
}

/** Those of all spaces, which are asked for where the caller doesn't know them. */
export async function loadAllArchivedChats(
  signal?: AbortSignal,
  known?: readonly { id: string }[],
): Promise<ArchivedChats> {
  try {
    const context = await captureApiRequestContext();
    const options = { requestContext: context, ...(signal && { signal }) };
    const spaces = known ?? (await rpc("spaces/list", {}, options)).spaces;
    const loaded = await Promise.all(
      spaces.map(async ({ id: spaceId }) => {
        const { bots, groups, ...rest } = await loadArchivedChats(
          signal,
          inSpace(context, spaceId),
        );
        const own = <Chat extends object>(chat: Chat) => ({ ...chat, spaceId });
        return { bots: bots?.map(own), groups: groups?.map(own), ...rest };
      }),
    );
    const failure = loaded.find(({ error }) => error !== undefined);
    return {
      bots: allOf(loaded.map(({ bots }) => bots)),
      groups: allOf(loaded.map(({ groups }) => groups)),
      ...(failure && { error: failure.error }),
    };
  } catch (error) {
    return { bots: null, groups: null, error };
  }
}

const allOf = <Chat>(lists: (Chat[] | undefined)[]): Chat[] | null =>
  lists.includes(undefined) ? null : lists.flatMap((list) => list ?? []);

const inSpace = (context: ApiRequestContext, spaceId: string): ApiRequestContext => ({
  ...context,
  headers: { ...context.headers, "x-tuvi-space-id": spaceId },
});

/** For a request about a chat of any space: a refusal there leaves the selected space alone. */
export async function spaceOptions(spaceId: string | undefined) {
  const context = await captureApiRequestContext();
  const requestContext = spaceId ? inSpace(context, spaceId) : context;
  return { requestContext, skipSpaceAuthRecovery: true };
}

export const archivedChatCounts = (
  previous: { bots: number; groups: number },
  { bots, groups }: ArchivedChats,
) => ({ bots: bots?.length ?? previous.bots, groups: groups?.length ?? previous.groups });

export async function restoreArchivedBot(botId: string): Promise<void> {
  await rpc("bots/restore", { botId });
}

interface NamedChat {
  id: string;
  name: string;
}

export function confirmDeleteBot(
  { id: botId, name }: NamedChat,
  onDeleted: () => void,
  mayShowFailure = () => true,
  requestContext?: ApiRequestContext,
) {
  const options = requestContext && { requestContext, skipSpaceAuthRecovery: true };
  const remove = async (deleteMemories: boolean) => {
    try {
      await rpc("bots/remove", { botId, deleteMemories }, options);
      removeFromSearchInbox(botId);
      onDeleted();
    } catch (error) {
      if (!mayShowFailure()) return;
      alertFailure(t("Could not delete bot"), error);
    }
  };
  dialogs.alert(
    t("Delete {name}?", { name }),
    t(
      "Its conversation, files, and routines will be permanently deleted. What should happen to its memories?",
    ),
    [
      { text: t("Cancel"), style: "cancel" },
      { text: t("Keep memories"), style: "destructive", onPress: () => void remove(false) },
      { text: t("Delete memories too"), style: "destructive", onPress: () => void remove(true) },
    ],
  );
}

export function confirmDeleteGroup({ id: groupId, name }: NamedChat, onDeleted: () => void) {
  const remove = async () => {
    try {
      await rpc("groups/remove", { groupId });
      removeFromSearchInbox(groupId);
      onDeleted();
    } catch (error) {
      alertFailure(t("Could not delete group"), error);
    }
  };
  dialogs.alert(t("Delete {name}?", { name }), t("Bots and their own chats stay."), [
    { text: t("Cancel"), style: "cancel" },
    { text: t("Delete"), style: "destructive", onPress: () => void remove() },
  ]);
}
