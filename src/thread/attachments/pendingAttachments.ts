/**
 * Files that wait in their chats for the next message. They stay until they are sent or removed,
 * whichever screens come and go, and go with the session.
 */
import type { SendAttachment } from "@/client/outbox/unsentSend";
import { subscribeSessionGeneration } from "@/client/session/sessionGeneration";
import { createStore } from "@/shared/state/store";

export interface PendingAttachment extends SendAttachment {
  /** The group, else the bot, in whose chat it was attached. */
  threadKey: string;
}

const NONE: PendingAttachment[] = [];

export const pendingInAllChats = createStore(NONE);

export const setPendingAttachments = (
  change: (pending: PendingAttachment[]) => PendingAttachment[],
) => pendingInAllChats.set(change(pendingInAllChats.get()));

subscribeSessionGeneration(() => pendingInAllChats.set(NONE));
