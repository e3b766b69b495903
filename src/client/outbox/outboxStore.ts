/**
 * Messages the user has sent and the server has not confirmed. On disk before the first request, so
 * that closing the app loses nothing. It knows neither the server nor the session by itself: a host
 * brings them, because the session in turn empties the outbox.
 */
import { t } from "@/i18n/translate";
import { MODEL_REQUIRED_SEND_ERROR } from "@/shared/runs/runErrorTexts";
import { createListeners, createStore } from "@/shared/state/store";
import type { OutboxDisk, OutboxHost, UnsentSend, UnsentSendPayload } from "./unsentSend";

export const OUTBOX_MAX_ENTRIES = 20;

const sends = createStore<readonly UnsentSend[]>([]);
export const unsentSendList = { get: sends.get, subscribe: sends.subscribe };

const delivered = createListeners<[UnsentSend]>();
export const subscribeDelivered = delivered.add;
export const noteDelivered = delivered.tell;

let host: OutboxHost | undefined;
let session = 0;
let restored = false;
let diskUsable = true;
/** The disk still holds an earlier life of the outbox, which must go before anything is written. */
let pendingClear = false;
/** Sends that the disk has no place for. They are delivered like others, but die with the app. */
const memoryOnly = new Set<string>();
/** Sends that are gone, while their folders are not. */
const toForget = new Map<string, UnsentSend>();

export function configureUnsentSends(next: OutboxHost) {
  host = next;
}
export const outboxHost = () => host;
export const outboxSession = () => session;
export const isMemoryOnly = ({ clientNonce }: UnsentSend) => memoryOnly.has(clientNonce);

/** Whether server, user and login session are still those that made the send. */
export function isInScope(send: UnsentSend): boolean {
  const scope = host?.scope();
  return (
    send.session === session &&
    send.apiBase === scope?.apiBase &&
    send.userId === scope.userId &&
    send.cacheSession === scope.cacheSession
  );
}

const isUndelivered = ({ acceptedSeq }: UnsentSend) => acceptedSeq === undefined;

function onDisk<T>(work: (disk: OutboxDisk) => T, otherwise: T): T {
  if (!host) return otherwise;
  try {
    return work(host.disk);
  } catch (failure) {
    console.warn("Outbox storage unavailable", failure);
    return otherwise;
  }
}

function clearDisk(): boolean {
  return onDisk((disk) => {
    disk.clear();
    return true;
  }, !host);
}

function isDiskReady(): boolean {
  if (pendingClear) pendingClear = !clearDisk();
  return diskUsable && !pendingClear;
}

function save(undelivered: readonly UnsentSend[]): boolean {
  if (!isDiskReady()) return false;
  return onDisk((disk) => {
    const kept = undelivered.filter((send) => !isMemoryOnly(send));
    disk.save(kept);
    for (const [nonce, send] of toForget) {
      toForget.delete(nonce);
      if (!kept.some(({ clientNonce }) => clientNonce === nonce)) disk.forget(send);
    }
    return true;
  }, false);
}

/** The disk follows every change of the list. */
function change(next: readonly UnsentSend[]) {
  if (restored && host) save(next.filter(isUndelivered));
  sends.set(next);
}

/** Puts a send in its place, or at the end when it is new. */
export function putSend(send: UnsentSend) {
  const list = sends.get();
  const isSame = ({ clientNonce }: UnsentSend) => clientNonce === send.clientNonce;
  change(list.some(isSame) ? list.map((each) => (isSame(each) ? send : each)) : [...list, send]);
}

export function removeSends(isGone: (send: UnsentSend) => boolean) {
  const gone = sends.get().filter(isGone);
  if (gone.length === 0) return;
  for (const send of gone) toForget.set(send.clientNonce, send);
  change(sends.get().filter((send) => !gone.includes(send)));
}

export const findSend = ({ clientNonce }: UnsentSend) =>
  sends.get().find((send) => send.clientNonce === clientNonce);

/** Makes a send and puts it on disk. It joins the list when it is queued. */
export function createSend(payload: UnsentSendPayload, clientNonce: string): UnsentSend {
  const scope = host?.scope();
  if (!scope || !restored) throw new Error("SESSION_CHANGED");
  const undelivered = sends.get().filter(isUndelivered);
  if (undelivered.length >= OUTBOX_MAX_ENTRIES) throw tooMany();
  if (toForget.size > 0) save(undelivered);

  const { apiBase, spaceId, userId, cacheSession, generation } = scope;
  const send: UnsentSend = {
    payload: { ...payload, attachments: payload.attachments.map((each) => ({ ...each })) },
    clientNonce,
    artifactIds: new Map(),
    state: "queued",
    session,
    apiBase,
    spaceId,
    userId,
    cacheSession,
    generation,
  };
  const admitted = isDiskReady() ? onDisk((disk) => disk.admit(send), undefined) : undefined;
  if (admitted === null) throw tooMany();
  if (admitted && save([...undelivered, admitted])) return admitted;
  toForget.set(clientNonce, send);
  memoryOnly.add(clientNonce);
  return send;
}

const tooMany = () => new Error(t("Too many unsent messages"));

/** Reads back what an earlier run of the app left, once for each life of the outbox. */
export function restoreUnsentSends() {
  const scope = host?.scope();
  if (restored || !scope) return;
  const loaded = onDisk((disk) => disk.load(session, scope), undefined);
  diskUsable = loaded !== undefined;
  restored = true;
  change((loaded ?? []).map(retryableWithoutModel));
}

/** Older versions refused for good what only lacked a model. */
function retryableWithoutModel(send: UnsentSend): UnsentSend {
  const lacksModel = send.state === "refused" && send.error === MODEL_REQUIRED_SEND_ERROR;
  return lacksModel ? { ...send, state: "failed" } : send;
}

/** Ends this life of the outbox: another session or another server begins with an empty one. */
export function clearUnsentSends() {
  session += 1;
  toForget.clear();
  memoryOnly.clear();
  shownSeqs.clear();
  diskUsable = true;
  const cleared = clearDisk();
  pendingClear = !cleared;
  // What could not be deleted must not come back.
  restored = !cleared;
  sends.set([]);
}
export const clearFailedSends = clearUnsentSends;

/** By chat: the user messages that its open screen shows. */
const shownSeqs = new Map<string, ReadonlySet<number>>();
const openScreens = new Map<string, number>();

/** Drops the sends whose message the chat now shows. */
export function confirmEchoes(threadKey: string, seqs: ReadonlySet<number>) {
  shownSeqs.set(threadKey, seqs);
  removeSends(
    ({ payload, acceptedSeq }) =>
      payload.originThreadKey === threadKey && acceptedSeq !== undefined && seqs.has(acceptedSeq),
  );
}

/** Whether an open screen will show the message by itself, so that it stays visible until then. */
export function awaitsEcho(threadKey: string, seq: number): boolean {
  return openScreens.has(threadKey) && !shownSeqs.get(threadKey)?.has(seq);
}

/** Gives the function that says that the screen has gone. */
export function openThreadScreen(threadKey: string): () => void {
  openScreens.set(threadKey, (openScreens.get(threadKey) ?? 0) + 1);
  return () => {
    const left = (openScreens.get(threadKey) ?? 1) - 1;
    if (left > 0) return void openScreens.set(threadKey, left);
    openScreens.delete(threadKey);
    shownSeqs.delete(threadKey);
    removeSends((send) => send.payload.originThreadKey === threadKey && !isUndelivered(send));
  };
}
