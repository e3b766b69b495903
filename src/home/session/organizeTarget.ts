/** Finds the chat that the organize sheet is for, together with the sections of its space. */

import { rpc } from "@/client/rpc/rpc";
import { captureApiRequestContext } from "@/client/server/requestContext";
import type { ChatKind } from "../inbox/readState";
import type { OrganizeTarget } from "../organize/organizing";
import type { InboxState, SpaceLists } from "./Inbox";

type Listed = SpaceLists & Pick<InboxState, "spaces" | "account">;

const chatIn = (lists: SpaceLists | undefined, kind: ChatKind, id: string) => {
  const chats: readonly OrganizeTarget["chat"][] =
    (kind === "bot" ? lists?.bots : lists?.groups) ?? [];
  return chats.find((chat) => chat.id === id);
};

function targetIn(
  lists: SpaceLists | undefined,
  kind: ChatKind,
  spaceId: string,
  id: string,
): OrganizeTarget | null {
  const chat = chatIn(lists, kind, id);
  return lists && chat ? { kind, spaceId, chat, sections: lists.botSections } : null;
}

/** The target as the inbox knows it now. An open sheet follows every load. */
export function listedTarget(inbox: Listed, kind: ChatKind, spaceId: string, id: string) {
  const isCurrent = spaceId === inbox.account?.spaceId;
  const lists = isCurrent ? inbox : inbox.spaces.find((space) => space.id === spaceId);
  return targetIn(lists, kind, spaceId, id);
}

/** Asks the server when the inbox doesn't list the chat. Null when it isn't there either. */
export async function findOrganizeTarget(
  inbox: Listed,
  kind: ChatKind,
  chat: { id: string; spaceId: string },
): Promise<OrganizeTarget | null> {
  const spaceId = chat.spaceId || inbox.account?.spaceId;
  if (!spaceId) return null;
  const listed = listedTarget(inbox, kind, spaceId, chat.id);
  if (listed) return listed;
  const requestContext = await captureApiRequestContext(spaceId);
  const options = { requestContext, skipSpaceAuthRecovery: true };
  const { current } = await rpc("spaces/list", {}, options);
  return current.id === spaceId ? targetIn(current, kind, spaceId, chat.id) : null;
}
