/**
 * A child's conversation with the tutor: what the service has of it, what is still on its way there,
 * and the wait for each reply.
 */
import { random } from "@/platform/random";
import {
  type ChildChatItem,
  childChatItems,
  pollChatReply,
  runIsActive,
} from "@/shared/kids/childChatItems";
import type { ChildChat } from "@/shared/kids/kidsApi";
import { abortableDelay } from "@/shared/request/abort";
import { isRetryableError } from "@/shared/request/retry";
import { createStore } from "@/shared/state/store";

/**
 * The service confirms each message of the child. Until then its id goes along with each try, so
 * that it is taken once, and it follows the message whose number it has.
 */
export interface ShownItem extends ChildChatItem {
  delivery?: "on its way" | "failed" | undefined;
}

interface State {
  /** Absent until the chat has been read. */
  items?: readonly ShownItem[];
  unsent: readonly ShownItem[];
  /** A reply is awaited. */
  busy: boolean;
  /** The chat could not be read. */
  failed: boolean;
}

const RETRY_MS = 1500;
const TRIES = 3;
/** While a reply is awaited, a tunnel may be long. */
const PATIENT_TRIES = 20;

/** One lost answer ends neither a message nor the wait for its reply. */
async function insist<T>(ask: () => Promise<T>, tries: number, signal: AbortSignal): Promise<T> {
  for (let left = tries - 1; ; left -= 1) {
    try {
      return await ask();
    } catch (failure) {
      if (signal.aborted || left === 0 || !isRetryableError(failure)) throw failure;
      await abortableDelay(RETRY_MS, signal);
    }
  }
}

const AT_THE_END = Number.MAX_SAFE_INTEGER;

export const shownItems = ({ items = [], unsent }: Pick<State, "items" | "unsent">): ShownItem[] =>
  [...items, ...unsent].sort((a, b) => a.seq - b.seq);

export function createConversation(chat: ChildChat) {
  const state = createStore<State>({ unsent: [], busy: false, failed: false });
  const change = (next: Partial<State>) => state.set({ ...state.get(), ...next });
  let wait = new AbortController();

  /** Ends the wait before, whose answers matter no more. */
  function beginWait() {
    wait.abort();
    wait = new AbortController();
    return wait;
  }

  function show(items: readonly ChildChatItem[]) {
    const last = items.at(-1)?.seq ?? -1;
    const unsent = state.get().unsent.flatMap((message) => {
      // The answer to it was lost, and the message was not.
      const isTaken = items.some(
        ({ from, seq, text }) => from === "child" && seq > message.seq && text === message.text,
      );
      return isTaken ? [] : { ...message, seq: Math.min(message.seq, last) };
    });
    change({ items, unsent, failed: false });
  }

  async function read(signal: AbortSignal) {
    const { messages, run } = await insist(chat.get, TRIES, signal);
    if (!signal.aborted) show(childChatItems(messages));
    return run;
  }

  /** Shows the chat until the tutor has replied to the child's message. */
  async function awaitReply(own: AbortController, sinceSeq: number) {
    const { signal } = own;
    if (signal.aborted) return;
    const patient = { get: () => insist(chat.get, PATIENT_TRIES, signal) };
    const onUpdate = (items: ChildChatItem[]) => {
      if (!signal.aborted) show(items);
    };
    try {
      change({ busy: true });
      await pollChatReply(patient, { sinceSeq, signal, onUpdate });
    } finally {
      if (wait === own) change({ busy: false });
    }
  }

  async function open() {
    const own = beginWait();
    try {
      change({ failed: false });
      const run = await read(own.signal);
      const asked = state.get().items?.findLast(({ from }) => from === "child");
      if (runIsActive(run) && asked) await awaitReply(own, asked.seq);
    } catch {
      if (!own.signal.aborted) change({ failed: true });
    }
  }

  const mark = (id: string, delivery: ShownItem["delivery"]) =>
    change({
      unsent: state.get().unsent.map((each) => (each.id === id ? { ...each, delivery } : each)),
    });

  async function deliver({ id, text }: ShownItem) {
    const own = beginWait();
    const { signal } = own;
    mark(id, "on its way");
    change({ busy: true, failed: false });
    const sending = async () => {
      if (!state.get().items) await read(signal);
      const { seq } = await insist(() => chat.send({ text, clientNonce: id }), TRIES, signal);
      confirm(id, seq);
      return seq;
    };
    const seq = await sending().catch(() => undefined);
    if (seq === undefined) {
      mark(id, "failed");
      if (wait === own) change({ busy: false });
      return;
    }
    await awaitReply(own, seq).catch(() => {
      if (!signal.aborted) change({ failed: true });
    });
  }

  /** The message takes the place that the service has given it. */
  function confirm(id: string, seq: number) {
    const { items = [], unsent } = state.get();
    const message = unsent.find((each) => each.id === id);
    if (!message) return;
    change({
      items: [...items, { ...message, seq, delivery: undefined }],
      unsent: unsent.filter((each) => each !== message),
    });
  }

  async function send(typed: string) {
    const text = typed.trim();
    if (!text) return;
    const { items, unsent } = state.get();
    const seq = items ? (items.at(-1)?.seq ?? -1) : AT_THE_END;
    const message: ShownItem = {
      ...{ id: random.uuid(), seq, from: "child", text, crisis: false, refusal: false },
      delivery: "on its way",
    };
    change({ unsent: [...unsent, message] });
    await deliver(message);
  }

  return {
    state,
    open,
    send,
    /** Once more, after it has failed. */
    resend: deliver,
    stop() {
      beginWait();
      change({ busy: false });
      chat.stop().catch(() => {});
    },
    close: () => wait.abort(),
  };
}
