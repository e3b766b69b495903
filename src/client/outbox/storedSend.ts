/** The form in which a send lies on disk. Older versions of the app wrote it too. */
import { isSameOwner, type OutboxOwner } from "./outboxOwner";
import type { SendAttachment, UnsentSend } from "./unsentSend";

type StoredAttachment = Omit<SendAttachment, "contentBase64" | "previewUri">;

export type StoredSend = Omit<UnsentSend, "artifactIds" | "payload"> & {
  artifactIds: [attachmentId: string, artifactId: string][];
  payload: Omit<UnsentSend["payload"], "attachments"> & { attachments: StoredAttachment[] };
};

/** A send that is on its way starts over after a restart. */
export function storedSend(send: UnsentSend): StoredSend {
  const attachments = send.payload.attachments.map(
    ({ contentBase64, previewUri, ...attachment }) => attachment,
  );
  return {
    ...send,
    state: send.state === "pending" ? "queued" : send.state,
    artifactIds: [...send.artifactIds],
    payload: { ...send.payload, attachments },
  };
}

/** Gives nothing for a record that is damaged or belongs to somebody else. */
export function readyToSend(stored: StoredSend, owner: OutboxOwner): UnsentSend | undefined {
  if (!isSameOwner(stored, owner) || !isWhole(stored)) return undefined;
  const attachments = stored.payload.attachments.map((each) => ({ ...each, contentBase64: "" }));
  return {
    ...stored,
    artifactIds: new Map(stored.artifactIds),
    payload: { ...stored.payload, attachments },
  };
}

function isWhole({ spaceId, clientNonce, state, payload, artifactIds }: StoredSend): boolean {
  const isText = (value: unknown) => typeof value === "string";
  return (
    (spaceId === null || isText(spaceId)) &&
    isText(clientNonce) &&
    /^[A-Za-z0-9_-]{1,200}$/.test(clientNonce) &&
    ["queued", "failed", "refused"].includes(state) &&
    isText(payload?.originThreadKey) &&
    isText(payload.displayText) &&
    Array.isArray(payload.plan?.routineIds) &&
    Array.isArray(payload.plan.mentionPayload) &&
    Array.isArray(payload.attachments) &&
    Array.isArray(artifactIds) &&
    artifactIds.every((pair) => Array.isArray(pair) && pair.length === 2 && pair.every(isText))
  );
}
