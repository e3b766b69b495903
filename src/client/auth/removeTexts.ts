import { files } from "@/platform/files";
import { draftFolder } from "../cache/draftFolder";
import { isSameOwner, type OutboxOwner } from "../outbox/outboxOwner";
import { removeSends } from "../outbox/outboxStore";

/** All that somebody has written here and not sent. */
export function removeTexts(owner: OutboxOwner | null | undefined) {
  if (!owner) return;
  removeSends((send) => isSameOwner(send, owner));
  try {
    files.remove(draftFolder(owner));
  } catch {}
}
