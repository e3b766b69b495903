import { useMemo, useState } from "react";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { useStore } from "../screen/useStore";
import { copyableMobileMessageText } from "../thread/messageText";
import { isInScope, outboxHost, unsentSendList } from "./outboxStore";
import type { UnsentSend } from "./unsentSend";

/** The user's own messages that a chat shows, by their place in it. */
export type OwnMessages = ReadonlyMap<number, ThreadMessage>;

/** The unsent messages of a chat, as they stand below those that it shows already. */
export function useUnsentSends(threadKey: string | undefined, shown: OwnMessages | undefined) {
  const sends = useStore(unsentSendList);
  /** The chat's newest message when each send went out: an older message may say the same. */
  const [sentAfter] = useState(() => new Map<string, number>());
  return useMemo(() => {
    const ours = sends.filter(isInScope);
    const own = ours.filter(({ payload }) => payload.originThreadKey === threadKey);
    if (shown) {
      const accepted = own.flatMap(({ acceptedSeq }) => acceptedSeq ?? []);
      const newest = Math.max(-1, ...shown.keys(), ...accepted);
      for (const { clientNonce, state } of own) {
        if (state === "pending" && !sentAfter.has(clientNonce)) sentAfter.set(clientNonce, newest);
      }
    }
    return own
      .filter((send) => !isShown(send, shown, sentAfter.get(send.clientNonce)))
      .map((send) => asItLooks(send, ours));
  }, [sends, threadKey, shown, sentAfter]);
}

/**
 * A chat often shows a message before the server's answer to it is there. The message would stand
 * there twice until then.
 */
function isShown(
  { acceptedSeq, state, payload }: UnsentSend,
  shown: OwnMessages | undefined,
  sentAfter: number | undefined,
): boolean {
  if (!shown) return false;
  if (acceptedSeq !== undefined) return shown.has(acceptedSeq);
  if (state !== "pending" || sentAfter === undefined) return false;
  return [...shown].some(
    ([seq, message]) =>
      seq > sentAfter && copyableMobileMessageText(message) === payload.plan.trimmed,
  );
}

/** A message that only waits for the one before it is on its way: nothing is wrong with it. */
function asItLooks(send: UnsentSend, sends: readonly UnsentSend[]): UnsentSend {
  const isHeldUp = sends.some(
    ({ state, error }) => error && (state === "queued" || state === "pending"),
  );
  const isOnItsWay = send.state === "queued" && !isHeldUp && outboxHost()?.serverReachable();
  return isOnItsWay ? { ...send, state: "pending" } : send;
}
