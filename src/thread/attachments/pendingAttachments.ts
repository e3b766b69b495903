/**
 * Files that wait in their chats for the next message. They stay until they are sent or removed,
 * whichever screens come and go, and wait on the device for whoever has attached them.
 */
import type { SendAttachment } from "@/client/outbox/unsentSend";
import { rememberSession } from "@/client/server/place";
import { subscribeSessionGeneration } from "@/client/session/sessionGeneration";
import { createStore } from "@/shared/state/store";
import type { ComposerDraftScope } from "../composer/composerDrafts";
import { forgetAttachment, keepAttachment, readKeptAttachments } from "./keptAttachments";

export interface PendingAttachment extends SendAttachment {
  /** The group, else the bot, in whose chat it was attached. */
  threadKey: string;
  /** The draft that the file belongs to. Unknown before the account is. */
  draft?: ComposerDraftScope | undefined;
}

const NONE: PendingAttachment[] = [];

export const pendingInAllChats = createStore(NONE);

export function setPendingAttachments(
  change: (pending: PendingAttachment[]) => PendingAttachment[],
) {
  const before = pendingInAllChats.get();
  const after = change(before);
  pendingInAllChats.set(after);
  for (const each of after)
    if (each.draft && !before.includes(each)) keepAttachment(each.draft, each);
  for (const each of before)
    if (each.draft && !after.includes(each)) forgetAttachment(each.draft, each.id);
}

/** Gives a chat back what was attached there before the app ended. */
export async function restorePendingAttachments(threadKey: string, draft: ComposerDraftScope) {
  const isSameSession = rememberSession();
  const known = new Set(pendingInAllChats.get().map(({ id }) => id));
  const kept = await readKeptAttachments(draft, known);
  if (kept.length === 0 || !isSameSession()) return;
  const now = pendingInAllChats.get();
  const missing = kept.filter((each) => !now.some(({ id }) => id === each.id));
  pendingInAllChats.set([...missing.map((each) => ({ ...each, threadKey, draft })), ...now]);
}

subscribeSessionGeneration(() => pendingInAllChats.set(NONE));
