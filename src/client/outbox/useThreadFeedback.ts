/** A chat screen's way to the outbox: its unsent messages, and sending, retrying, deleting them. */
import { useCallback, useEffect, useMemo, useRef, useState } from "react";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { copyableMobileMessageText } from "../thread/messageText";
import { useStore } from "../useStore";
import {
  confirmEchoes,
  createSend,
  findSend,
  isInScope,
  openThreadScreen,
  outboxHost,
  putSend,
  removeSends,
  subscribeDelivered,
  unsentSendList,
} from "./outboxStore";
import { sendWaitingMessages } from "./sendLoop";
import type { UnsentSend, UnsentSendPayload } from "./unsentSend";

type ShownMessages = ReadonlyMap<number, ThreadMessage>;

export function useThreadFeedback(
  threadKey: string | undefined,
  newNonce: () => string,
  /** The user's own messages that the chat shows, by their place. */
  shown: ShownMessages | undefined,
) {
  const sends = useStore(unsentSendList);
  const isShown = useShownSends(shown);
  const { error, setError, refreshed } = useThreadError(threadKey);

  useEffect(() => (threadKey ? openThreadScreen(threadKey) : undefined), [threadKey]);
  useEffect(() => {
    if (threadKey && shown) confirmEchoes(threadKey, shown);
  }, [threadKey, shown]);

  const unsentSends = useMemo(() => {
    const own = sends.filter(
      (send) => send.payload.originThreadKey === threadKey && isInScope(send),
    );
    return own
      .filter((send) => !isShown(send, own))
      .map((send) => (isNext(send, sends) ? { ...send, state: "pending" as const } : send));
  }, [sends, threadKey, isShown]);
  const sendAttempt = useCallback(
    (payload: UnsentSendPayload) => createSend(payload, newNonce()),
    [newNonce],
  );
  return { error, setError, refreshed, unsentSends, sendAttempt, send: queueSend, discard };
}

/** Nothing is wrong with a message that only waits for the one before it. */
function isNext({ state, error }: UnsentSend, sends: readonly UnsentSend[]): boolean {
  const holdsUp = (send: UnsentSend) =>
    Boolean(send.error) && (send.state === "queued" || send.state === "pending");
  const isReachable = outboxHost()?.serverReachable() === true;
  return state === "queued" && !error && isReachable && !sends.some(holdsUp);
}

/**
 * Tells whether the chat shows a message already. It often does before the server's answer to the
 * message is there, and the message would stand there twice until then.
 */
function useShownSends(shown: ShownMessages | undefined) {
  /** The newest message when each one went out: an older one may say the same. */
  const [newestBefore] = useState(() => new Map<string, number>());
  return useCallback(
    ({ clientNonce, state, acceptedSeq, payload }: UnsentSend, sends: readonly UnsentSend[]) => {
      if (!shown) return false;
      if (acceptedSeq !== undefined) return shown.has(acceptedSeq);
      if (state !== "pending") return false;
      const accepted = sends.flatMap((send) => send.acceptedSeq ?? []);
      const before = newestBefore.get(clientNonce) ?? Math.max(-1, ...shown.keys(), ...accepted);
      newestBefore.set(clientNonce, before);
      return [...shown].some(
        ([seq, message]) =>
          seq > before && copyableMobileMessageText(message) === payload.plan.trimmed,
      );
    },
    [shown, newestBefore],
  );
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
