/**
 * Files that wait in their chats for the next message. They stay until they are sent or removed,
 * whichever screens come and go, and wait on the device for whoever has attached them.
 */
import type { SendAttachment } from "@/client/outbox/unsentSend";
import { subscribeSessionGeneration } from "@/client/session/sessionGeneration";
import { createStore } from "@/shared/state/store";
import type { ComposerDraftScope } from "../composer/composerDrafts";
import { forgetAttachment, keepAttachment, readKeptAttachments } from "./keptAttachments";

export interface PendingAttachment extends SendAttachment {
  /** The group, else the bot, in whose chat it was attached. */
  threadKey: string;
  /** The text that it belongs to. Unknown before the account is. */
  draft?: ComposerDraftScope | undefined;
}

const NONE: PendingAttachment[] = [];

export const pendingInAllChats = createStore(NONE);
/** Whose files have been read since the session began. */
const restored = new Set<string>();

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
  const key = JSON.stringify(draft);
  if (restored.has(key)) return;
  restored.add(key);
  const kept = await readKeptAttachments(draft);
  if (kept.length === 0 || !restored.has(key)) return;
  const pending = kept.map((each) => ({ ...each, threadKey, draft }));
  pendingInAllChats.set([...pending, ...pendingInAllChats.get()]);
}

subscribeSessionGeneration(() => {
  restored.clear();
  pendingInAllChats.set(NONE);
});
