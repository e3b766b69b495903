/** Chats that were put away: finding them, bringing them back, and deleting chats for good. */

import type { Bot } from "@/contract/bots/bots";
import type { Group } from "@/contract/bots/groups";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";
import { createTaskQueue } from "@/shared/state/taskQueue";
import { show } from "../cache/answers";
import { accountRpcQuery, rpcQuery } from "../cache/queryCache";
import { alertFailure } from "../errors/alertFailure";
import { rpc } from "../rpc/rpc";
import { useLoaded } from "../screen/useLoaded";
import { type ApiRequestContext, captureApiRequestContext } from "../server/requestContext";
import { removeFromSearchInbox } from "./inboxSnapshot";

/** An archived chat is seldom news. What changes it here is known at once. */
const FRESH_MS = 60_000;

/** With many spaces, these reads would delay all that somebody asks for in the first moments. */
const inTurn = createTaskQueue();

/** The archived chats of all spaces. Where none are `known`, the server names the spaces first. */
const archived = <Chat extends Bot | Group>(
  procedure: "bots/listArchived" | "groups/listArchived",
  known: readonly { id: string }[],
) => ({
  queryKey: [...accountRpcQuery(procedure).queryKey, ...known.map(({ id }) => id)],
  staleTime: FRESH_MS,
  async queryFn({ signal }: { signal: AbortSignal }): Promise<Chat[]> {
    const context = await captureApiRequestContext();
    const spaces = known.length > 0 ? known : (await rpc("spaces/list")).spaces;
    const lists = await Promise.all(
      spaces.map(async ({ id: spaceId }) => {
        const requestContext = inSpace(context, spaceId);
        const options = { signal, requestContext, skipSpaceAuthRecovery: true };
        const chats = (await inTurn(() => rpc(procedure, {}, options))) as Chat[];
        return chats.map((chat) => ({ ...chat, spaceId }));
      }),
    );
    return lists.flat();
  },
});

export function useArchivedChats(spaces: readonly { id: string }[], enabled = true) {
  const fallback = t("Could not load chats");
  return {
    bots: useLoaded({ ...archived<Bot>("bots/listArchived", spaces), enabled }, fallback),
    groups: useLoaded({ ...archived<Group>("groups/listArchived", spaces), enabled }, fallback),
  };
}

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

interface ChatIds {
  botId?: string | undefined;
  groupId?: string | undefined;
}

/** Of the selected space. */
export async function restoreArchivedChat({ botId, groupId }: ChatIds): Promise<void> {
  if (groupId) await rpc("groups/restore", { groupId });
  else if (botId) await rpc("bots/restore", { botId });
  // Else it would be no news when another device archives the chat again at once.
  const chats = rpcQuery(groupId ? "groups/listArchived" : "bots/listArchived");
  show<{ id: string }[]>(chats, (held) => held.filter(({ id }) => id !== (groupId ?? botId)));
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
