/** The child's conversation with the tutor: what is shown, and the wait for each reply. */
import { useCallback, useEffect, useRef, useState } from "react";
import { random } from "@/platform/random";
import { type ChildChatItem, childChatItems, pollChatReply } from "@/shared/kids/childChatItems";
import type { ChildChat } from "@/shared/kids/kidsApi";
import { abortableDelay } from "@/shared/request/abort";
import { isRetryableError } from "@/shared/request/retry";

const RETRY_MS = 1500;
const PENDING_ID = "pending";

const LOST_ANSWERS = 20;

/** One lost answer must not end the wait for the tutor's reply. */
const patient = (chat: ChildChat, signal: AbortSignal): Pick<ChildChat, "get"> => ({
  async get() {
    for (let failures = 0; ; failures += 1) {
      try {
        return await chat.get();
      } catch (failure) {
        const isFinal = failures === LOST_ANSWERS || !isRetryableError(failure);
        if (signal.aborted || isFinal) throw failure;
        await abortableDelay(RETRY_MS, signal);
      }
    }
  },
});

const written = (items: readonly ChildChatItem[], text: string): ChildChatItem => ({
  id: PENDING_ID,
  seq: Math.max(0, ...items.map(({ seq }) => seq)) + 1,
  from: "child",
  text,
  crisis: false,
  refusal: false,
});

/** `first` is sent as soon as the chat is loaded, and shows at once. */
export function useChildChat(chat: ChildChat, first = "") {
  const [items, setItems] = useState<readonly ChildChatItem[]>(first ? [written([], first)] : []);
  const [busy, setBusy] = useState(first !== "");
  const [failed, setFailed] = useState(false);
  const poll = useRef<AbortController>(undefined);

  const send = useCallback(
    async (typed: string) => {
      const text = typed.trim();
      if (!text) return;
      poll.current?.abort();
      const own = new AbortController();
      poll.current = own;
      const { signal } = own;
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

  const unsent = useRef(first);
  useEffect(() => {
    let isOpen = true;
    const open = async () => {
      const loaded = await chat.get().catch(() => undefined);
      // Whoever has written meanwhile gets a newer list.
      if (!isOpen || poll.current) return;
      setItems(loaded ? childChatItems(loaded.messages) : []);
      setFailed(!loaded);
      const text = unsent.current;
      unsent.current = "";
      void send(text);
    };
    void open();
    return () => {
      isOpen = false;
      poll.current?.abort();
    };
  }, [chat, send]);

  const stop = () => {
    unsent.current = "";
    poll.current?.abort();
    poll.current = undefined;
    setBusy(false);
    chat.stop().catch(() => {});
  };
  return { items, busy, failed, send, stop };
}
