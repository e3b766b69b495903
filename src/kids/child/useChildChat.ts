/** The child's conversation with the tutor: what is shown, and the wait for each reply. */
import { useCallback, useEffect, useRef, useState } from "react";
import { random } from "@/platform/random";
import { isCallForHelp } from "@/shared/kids/callForHelp";
import { type ChildChatItem, childChatItems, pollChatReply } from "@/shared/kids/childChatItems";
import type { ChildChat } from "@/shared/kids/kidsApi";
import { abortableDelay } from "@/shared/request/abort";

const RETRY_MS = 1500;
const PENDING_ID = "pending";

/** One lost answer must not end the wait for the tutor's reply. */
const patient = (chat: ChildChat, signal: AbortSignal): Pick<ChildChat, "get"> => ({
  async get() {
    for (let failures = 0; ; failures += 1) {
      try {
        return await chat.get();
      } catch (failure) {
        if (signal.aborted || failures === LOST_ANSWERS) throw failure;
        await abortableDelay(RETRY_MS, signal);
      }
    }
  },
});
const LOST_ANSWERS = 20;

const written = (items: readonly ChildChatItem[], text: string): ChildChatItem => ({
  id: PENDING_ID,
  seq: Math.max(0, ...items.map(({ seq }) => seq)) + 1,
  from: "child",
  text,
  crisis: false,
  refusal: false,
});

export function useChildChat(chat: ChildChat, first: string | undefined) {
  const [items, setItems] = useState<readonly ChildChatItem[]>([]);
  const [busy, setBusy] = useState(false);
  const [failed, setFailed] = useState(false);
  /** The words ask for help. Whom to call shows at once, whatever becomes of the message. */
  const [needsHelp, setNeedsHelp] = useState(false);
  const poll = useRef<AbortController>(undefined);

  const send = useCallback(
    async (typed: string) => {
      const text = typed.trim();
      if (!text) return;
      poll.current?.abort();
      const own = new AbortController();
      poll.current = own;
      const { signal } = own;
      setNeedsHelp(isCallForHelp(text));
      setFailed(false);
      setBusy(true);
      setItems((shown) => [...shown, written(shown, text)]);
      try {
        const { seq } = await chat.send({ text, clientNonce: random.uuid() });
        await pollChatReply(patient(chat, signal), {
          sinceSeq: seq,
          signal,
          onUpdate: (next) => {
            if (!signal.aborted) setItems(next);
          },
        });
      } catch {
        if (!signal.aborted) setFailed(true);
      } finally {
        if (poll.current === own) setBusy(false);
      }
    },
    [chat],
  );

  const hasSentFirst = useRef(false);
  useEffect(() => {
    let isOpen = true;
    const open = async () => {
      try {
        const { messages } = await chat.get();
        if (isOpen) setItems(childChatItems(messages));
      } catch {
        if (isOpen) setFailed(true);
      }
      if (!isOpen || !first || hasSentFirst.current) return;
      hasSentFirst.current = true;
      void send(first);
    };
    void open();
    return () => {
      isOpen = false;
      poll.current?.abort();
    };
  }, [chat, first, send]);

  const stop = () => {
    poll.current?.abort();
    poll.current = undefined;
    setBusy(false);
    chat.stop().catch(() => {});
  };
  const isAnswered = items.at(-1)?.crisis === true;
  return { items, busy, failed, needsHelp: needsHelp && !isAnswered, send, stop };
}
