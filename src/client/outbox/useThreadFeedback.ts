/** A chat screen's way to the outbox: its unsent messages, and sending, retrying, deleting them. */
import { useCallback, useEffect, useRef, useState } from "react";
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
  const { error, setError, refreshed } = useThreadError(threadKey);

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

/** One error line for each chat. What belongs to an earlier chat never shows in the next. */
function useThreadError(threadKey: string | undefined) {
  const [slot, setSlot] = useState<{ key: string | undefined; error: string | null }>();
  const current = useRef(threadKey);
  current.current = threadKey;
  const error = slot && slot.key === threadKey ? slot.error : null;
  const setError = useCallback(
    (next: string | null) => {
      if (current.current === threadKey) setSlot({ key: threadKey, error: next });
    },
    [threadKey],
  );
  const refreshed = useCallback(
    (key = threadKey) => {
      if (key === current.current) setSlot(undefined);
    },
    [threadKey],
  );
  return { error, setError, refreshed };
}
