/**
 * A child's conversation with the tutor: what the service has of it, what is still on its way there,
 * and the wait for each reply. It lasts as long as the child's session, whatever the screen shows.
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
import { createTaskQueue } from "@/shared/state/taskQueue";

/**
 * The service confirms each message of the child. Until then the message goes with the same id at
 * each try, so that it is taken once, and follows the one whose number it has.
 */
export interface ShownItem extends ChildChatItem {
  delivery?: "on its way" | "failed" | undefined;
  /** The child has hidden the message, and it is still sent. */
  isHidden?: boolean;
}

interface State {
  /** Absent until the chat has been read. */
  items?: readonly ShownItem[];
  unsent: readonly ShownItem[];
  /** The number before which older messages lie that haven't been read, if there are any. */
  before: number | null;
  /** All before this number is hidden. */
  shownFrom: number;
  /** A reply is awaited. */
  busy: boolean;
  /** The line is dying: what the child wrote last may be heard by nobody. */
  isLate: boolean;
  /** The chat could not be read. */
  failed: boolean;
}

const RETRY_MS = 1500;
const TRIES = 3;
/** While a reply is awaited, a tunnel may be long. */
const PATIENT_TRIES = 20;
/** Longer than the service takes for any of its answers, and as long as a child in need can wait. */
const LATE_MS = 5000;
/** Longer than the service takes to write whom to call. */
const HELP_MS = 20_000;

/** Whom to call or to turn to, or why there is no answer. */
const isHelp = (item?: ChildChatItem) => item?.crisis || item?.refusal;

/** One lost answer ends neither a message nor the wait for its reply. */
async function insist<T>(
  ask: () => Promise<T>,
  tries: () => number,
  signal?: AbortSignal,
): Promise<T> {
  for (let tried = 1; ; tried += 1) {
    try {
      return await ask();
    } catch (failure) {
      if (signal?.aborted || tried >= tries() || !isRetryableError(failure)) throw failure;
      await abortableDelay(RETRY_MS, signal);
    }
  }
}

const AT_THE_END = Number.MAX_SAFE_INTEGER;

export const shownItems = ({
  items = [],
  unsent,
  shownFrom,
}: Pick<State, "items" | "unsent" | "shownFrom">): ShownItem[] =>
  [
    ...items.filter(({ seq }) => seq >= shownFrom),
    ...unsent.filter(({ isHidden }) => !isHidden),
  ].sort((a, b) => a.seq - b.seq);

export type Conversation = ReturnType<typeof createConversation>;

export function createConversation(chat: ChildChat) {
  const state = createStore<State>({
    unsent: [],
    before: null,
    shownFrom: 0,
    busy: false,
    isLate: false,
    failed: false,
  });
  const change = (next: Partial<State>) => state.set({ ...state.get(), ...next });
  /** The child's messages arrive in the order in which they were written. */
  const enqueue = createTaskQueue();
  let wait = new AbortController();
  /** Whether the chat is on the screen. */
  let isOpen = false;
  /** The child wants no reply to what it wrote last. */
  let isStopped = false;

  /** Ends the wait before, whose answers matter no more. */
  function beginWait() {
    wait.abort();
    wait = new AbortController();
    return wait;
  }

  /** Nobody knows how long a dying line lasts, and a child must be able to write meanwhile. */
  async function inTime<T>(work: Promise<T>, signal?: AbortSignal): Promise<T> {
    const warn = () => !signal?.aborted && change({ isLate: true, busy: false });
    const timer = setTimeout(warn, LATE_MS);
    try {
      return await work;
    } finally {
      clearTimeout(timer);
    }
  }

  /** Takes the latest page. Messages that it no longer holds have been read before. */
  function show(latest: readonly ChildChatItem[], before: number | null) {
    const { items = [], before: heldBefore, isLate } = state.get();
    const first = latest[0]?.seq ?? 0;
    const older = before === null ? [] : items.filter(({ seq }) => seq < first);
    const last = latest.at(-1)?.seq ?? -1;
    let { shownFrom } = state.get();
    const unsent = state.get().unsent.flatMap((message) => {
      // The answer to a message was lost, and the message was not.
      const taken = latest.find(
        ({ from, seq, text }) => from === "child" && seq > message.seq && text === message.text,
      );
      if (!taken) return { ...message, seq: Math.min(message.seq, last) };
      if (!message.isHidden) shownFrom = Math.min(shownFrom, taken.seq);
      return [];
    });
    change({
      items: [...older, ...latest],
      before: older.length > 0 ? heldBefore : before,
      unsent,
      shownFrom,
      failed: false,
      isLate: isLate && latest.at(-1)?.from === "child",
    });
  }

  async function readLatest(tries: number, signal?: AbortSignal) {
    const answer = await insist(chat.get, () => tries, signal);
    // After a stop, no reply will say that all was heard.
    if (isStopped && state.get().unsent.length === 0) change({ isLate: false });
    return answer;
  }

  async function read(signal?: AbortSignal) {
    const { messages, run, olderCursor } = await readLatest(TRIES, signal);
    if (!signal?.aborted) show(childChatItems(messages), olderCursor);
    return run;
  }

  /**
   * Shows the chat until the tutor has replied to the child's message. Whom to call comes also once the
   * child has stopped the reply, and nothing else does.
   */
  async function awaitReply(sinceSeq: number) {
    const own = beginWait();
    const { signal } = own;
    if (isStopped) chat.stop().catch(() => {});
    let before: number | null = null;
    const get = async () => {
      const answer = await inTime(readLatest(PATIENT_TRIES, signal), signal);
      before = answer.olderCursor;
      return answer;
    };
    const onUpdate = (items: ChildChatItem[]) => {
      if (!signal.aborted && (!isStopped || isHelp(items.at(-1)))) show(items, before);
    };
    change({ busy: !isStopped });
    try {
      const maxMs = isStopped ? HELP_MS : undefined;
      await pollChatReply({ get }, { sinceSeq, signal, onUpdate, maxMs });
    } catch {
      if (!signal.aborted) change({ failed: true });
    }
    if (wait === own) change({ busy: false });
  }

  async function open() {
    isOpen = true;
    const { signal } = beginWait();
    change({ failed: false });
    try {
      const run = await read(signal);
      const asked = state.get().items?.findLast(({ from }) => from === "child");
      if (runIsActive(run) && asked && !signal.aborted) await awaitReply(asked.seq);
    } catch {
      if (!signal.aborted) change({ failed: true });
    }
  }

  /** Older ones come before those that are held. */
  async function readOlder() {
    const { before } = state.get();
    if (before === null) return;
    const page = await insist(
      () => chat.messages({ before }),
      () => TRIES,
    );
    const { items = [] } = state.get();
    const first = items[0]?.seq ?? 0;
    const older = childChatItems(page.messages).filter(({ seq }) => seq < first);
    change({ items: [...older, ...items], before: page.olderCursor });
  }

  const unsentWith = (id: string) => state.get().unsent.find((each) => each.id === id);

  const mark = (id: string, delivery: ShownItem["delivery"]) =>
    change({
      unsent: state.get().unsent.map((each) => (each.id === id ? { ...each, delivery } : each)),
    });

  /** Gives the number under which the service has the message. */
  async function handOver({ id, text }: ShownItem): Promise<number> {
    if (!state.get().items) await read();
    const { seq } = await insist(
      () => chat.send({ text, clientNonce: id }),
      // Nobody could send a hidden message again.
      () => (unsentWith(id)?.isHidden ? PATIENT_TRIES : TRIES),
    );
    confirm(id, seq);
    return seq;
  }

  async function deliver(message: ShownItem) {
    isOpen = true;
    isStopped = false;
    const own = beginWait();
    mark(message.id, "on its way");
    change({ busy: true, failed: false });
    try {
      const seq = await inTime(enqueue(() => handOver(message)));
      if (isOpen) await awaitReply(seq);
    } catch {
      mark(message.id, "failed");
      if (wait === own) change({ busy: false });
    }
  }

  /** The message takes the place that the service has given it. */
  function confirm(id: string, seq: number) {
    const { items = [], unsent, shownFrom } = state.get();
    const message = unsentWith(id);
    if (!message) return;
    change({
      items: [...items, { ...message, seq, delivery: undefined }],
      unsent: unsent.filter((each) => each !== message),
      shownFrom: message.isHidden ? shownFrom : Math.min(shownFrom, seq),
    });
  }

  async function send(typed: string) {
    const text = typed.trim();
    if (!text) return;
    const { items, unsent } = state.get();
    const seq = items ? (items.at(-1)?.seq ?? -1) : AT_THE_END;
    const message: ShownItem = {
      id: random.uuid(),
      seq,
      from: "child",
      text,
      crisis: false,
      refusal: false,
      delivery: "on its way",
    };
    change({ unsent: [...unsent, message] });
    await deliver(message);
  }

  function close() {
    isOpen = false;
    wait.abort();
    change({ busy: false });
  }

  return {
    state,
    open,
    readOlder,
    send,
    /** Once more, after it has failed. */
    resend: deliver,
    stop() {
      isStopped = true;
      const asked = state.get().items?.findLast(({ from }) => from === "child");
      void awaitReply(asked?.seq ?? 0);
    },
    close,
    /** Shows nothing more of what was written until now. What hasn't arrived yet is still sent. */
    hide() {
      close();
      const { unsent } = state.get();
      const hidden = unsent.map((message) => ({ ...message, isHidden: true }));
      change({ unsent: hidden, shownFrom: AT_THE_END, isLate: false });
      for (const message of unsent) {
        if (message.delivery === "failed") enqueue(() => handOver(message)).catch(() => {});
      }
    },
  };
}
