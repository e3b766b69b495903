/** A chat screen's way to the outbox: its unsent messages, and sending, retrying, deleting them. */
import { useCallback, useEffect, useState } from "react";
import {
  confirmEchoes,
  createSend,
  findSend,
  isInScope,
  openThreadScreen,
  putSend,
  removeSends,
  subscribeDelivered,
} from "./outboxStore";
import { sendWaitingMessages } from "./sendLoop";
import type { UnsentSend, UnsentSendPayload } from "./unsentSend";
import { type OwnMessages, useUnsentSends } from "./useUnsentSends";

export function useThreadFeedback(
  threadKey: string | undefined,
  newNonce: () => string,
  shown: OwnMessages | undefined,
) {
  const unsentSends = useUnsentSends(threadKey, shown);
  const [error, setError] = useState<string | null>(null);
  const refreshed = useCallback(() => setError(null), []);

  useEffect(() => (threadKey ? openThreadScreen(threadKey) : undefined), [threadKey]);
  useEffect(() => {
    if (threadKey && shown) confirmEchoes(threadKey, shown);
  }, [threadKey, shown]);

  const sendAttempt = useCallback(
    (payload: UnsentSendPayload) => createSend(payload, newNonce()),
    [newNonce],
  );
  return { error, setError, refreshed, unsentSends, sendAttempt, send: queueSend, discard };
}

/** True once the server has accepted the message. A retry may come with another image handling. */
async function queueSend(send: UnsentSend, force = false): Promise<boolean> {
  const known = findSend(send) ?? send;
  if (!isInScope(send) || known.state === "pending" || known.state === "refused") return false;
  let accepted = false;
  const stop = subscribeDelivered(({ clientNonce, acceptedSeq }) => {
    if (clientNonce === send.clientNonce) accepted = acceptedSeq !== undefined;
  });
  const { imageHandling } = send;
  putSend({ ...known, ...(imageHandling && { imageHandling }), state: "queued" });
  await sendWaitingMessages(force).finally(stop);
  return accepted && isInScope(send);
}

/** A send that is on its way can't be taken back. */
function discard(send: UnsentSend) {
  if (findSend(send)?.state === "pending") return;
  removeSends(({ clientNonce }) => clientNonce === send.clientNonce);
}
