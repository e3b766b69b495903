/**
 * Messages the user has sent and the server has not confirmed. On disk before the first request, so
 * that closing the app loses nothing. It knows neither the server nor the session by itself: a host
 * says whose messages are wanted now, and all others rest until their owner is back.
 */
import { t } from "@/i18n/translate";
import { MODEL_REQUIRED_SEND_ERROR } from "@/shared/runs/runErrorTexts";
import { createListeners, createStore } from "@/shared/state/store";
import { isSameOwner, type OutboxOwner } from "./outboxOwner";
import type { OutboxDisk, OutboxHost, UnsentSend, UnsentSendPayload } from "./unsentSend";

export const OUTBOX_MAX_ENTRIES = 20;

const sends = createStore<readonly UnsentSend[]>([]);
export const unsentSendList = { get: sends.get, subscribe: sends.subscribe };

const delivered = createListeners<[UnsentSend]>();
export const subscribeDelivered = delivered.add;
export const noteDelivered = delivered.tell;

let host: OutboxHost | undefined;
/** Whose messages have been read from disk. Nobody else's index is ever written. */
let restored: readonly OutboxOwner[] = [];
/** Sends that the disk has no place for. They are delivered like others, but die with the app. */
const memoryOnly = new Set<string>();
/** Sends that are gone, while their folders are not. */
const toForget = new Map<string, UnsentSend>();

export function configureUnsentSends(next: OutboxHost) {
  host = next;
}
export const outboxHost = () => host;
export const isMemoryOnly = ({ clientNonce }: UnsentSend) => memoryOnly.has(clientNonce);

/** Whether the send is from the user who is signed in now, to the server of now. */
export function isInScope(send: OutboxOwner): boolean {
  const scope = host?.scope();
  return Boolean(scope && isSameOwner(send, scope));
}

const isUndelivered = ({ acceptedSeq }: UnsentSend) => acceptedSeq === undefined;
const isRestored = (owner: OutboxOwner) => restored.some((each) => isSameOwner(each, owner));

function tryDisk<T>(work: (disk: OutboxDisk) => T, otherwise: T): T {
  if (!host) return otherwise;
  try {
    return work(host.disk);
  } catch (failure) {
    console.warn("Outbox storage unavailable", failure);
    return otherwise;
  }
}

function save(owner: OutboxOwner, list: readonly UnsentSend[]): boolean {
  if (!isRestored(owner)) return false;
  const isOwn = (send: UnsentSend) => isSameOwner(send, owner);
  return tryDisk((disk) => {
    const kept = list.filter((send) => isOwn(send) && isUndelivered(send) && !isMemoryOnly(send));
    disk.save(owner, kept);
    for (const [nonce, send] of toForget) {
      if (!isOwn(send)) continue;
      toForget.delete(nonce);
      if (!kept.some(({ clientNonce }) => clientNonce === nonce)) disk.forget(send);
    }
    return true;
  }, false);
}

/** Puts a send in its place, or at the end when it is new. */
export function putSend(send: UnsentSend) {
  const list = sends.get();
  const isSame = ({ clientNonce }: UnsentSend) => clientNonce === send.clientNonce;
  const next = list.some(isSame)
    ? list.map((each) => (isSame(each) ? send : each))
    : [...list, send];
  save(send, next);
  sends.set(next);
}

export function removeSends(isGone: (send: UnsentSend) => boolean) {
  const gone = sends.get().filter(isGone);
  if (gone.length === 0) return;
  const next = sends.get().filter((send) => !gone.includes(send));
  for (const send of gone) toForget.set(send.clientNonce, send);
  for (const owner of restored) {
    if (gone.some((send) => isSameOwner(send, owner))) save(owner, next);
  }
  sends.set(next);
}

export const findSend = ({ clientNonce }: UnsentSend) =>
  sends.get().find((send) => send.clientNonce === clientNonce);

/** Makes a send and puts it on disk. It joins the list when it is queued. */
export function createSend(payload: UnsentSendPayload, clientNonce: string): UnsentSend {
  const scope = host?.scope();
  if (!scope) throw new Error("SESSION_CHANGED");
  const list = sends.get();
  const waiting = list.filter((send) => isSameOwner(send, scope) && isUndelivered(send));
  if (waiting.length >= OUTBOX_MAX_ENTRIES) throw tooMany();
  if (toForget.size > 0) save(scope, list);

  const { apiBase, userId, spaceId } = scope;
  const send: UnsentSend = {
    payload: { ...payload, attachments: payload.attachments.map((each) => ({ ...each })) },
    clientNonce,
    artifactIds: new Map(),
    state: "queued",
    apiBase,
    userId,
    spaceId,
  };
  const admitted = isRestored(scope) ? tryDisk((disk) => disk.admit(send), undefined) : undefined;
  if (admitted === null) throw tooMany();
  if (admitted && save(scope, [...list, admitted])) return admitted;
  toForget.set(clientNonce, send);
  memoryOnly.add(clientNonce);
  return send;
}

const tooMany = () => new Error(t("Too many unsent messages"));

/**
 * Reads back what waits for the user since an earlier run of the app. A disk that can't be read is
 * left as it is, and asked again next time.
 */
export function restoreUnsentSends() {
  const scope = host?.scope();
  if (scope) restore(scope);
}

function restore(owner: OutboxOwner) {
  if (isRestored(owner)) return;
  const loaded = tryDisk((disk) => disk.load(owner), undefined);
  if (!loaded) return;
  restored = [...restored, { apiBase: owner.apiBase, userId: owner.userId }];
  // The app has ended while some sends were moved here from another address, or to one.
  const left = loaded.filter((send) => !findSend(send));
  sends.set([...left.map(retryableWithoutModel), ...sends.get()]);
  if (left.length < loaded.length) save(owner, sends.get());
}

/** The undelivered sends of an owner, also at a server that is not the one of now. */
export function unsentSendsOf(owner: OutboxOwner): readonly UnsentSend[] {
  restore(owner);
  return sends.get().filter((send) => isSameOwner(send, owner) && isUndelivered(send));
}

/**
 * The server has another address now, and what waits for the old one goes there, as far as there is
 * room. The old copy of a message goes once the new one is on disk.
 */
export async function readdressSends(from: OutboxOwner, apiBase: string) {
  const to = { ...from, apiBase };
  for (const send of unsentSendsOf(from)) {
    const full = isMemoryOnly(send) ? send : await host?.disk.hydrate(send).catch(() => undefined);
    const isFull = unsentSendsOf(to).length >= OUTBOX_MAX_ENTRIES;
    if (!full || isFull || findSend(send) !== send) continue;
    const moved = isMemoryOnly(send)
      ? { ...send, apiBase }
      : tryDisk((disk) => disk.admit({ ...full, apiBase }), null);
    if (!moved) continue;
    const next = sends.get().map((each) => (each === send ? moved : each));
    if (!save(to, next)) continue;
    sends.set(next);
    toForget.set(send.clientNonce, send);
    save(from, next);
  }
}

/** Older versions refused for good what only lacked a model. */
function retryableWithoutModel(send: UnsentSend): UnsentSend {
  const lacksModel = send.state === "refused" && send.error === MODEL_REQUIRED_SEND_ERROR;
  return lacksModel ? { ...send, state: "failed" } : send;
}

type Seqs = Pick<ReadonlySet<number>, "has">;
/** By chat: the user messages that its open screen shows. */
const shownSeqs = new Map<string, Seqs>();
const openScreens = new Map<string, number>();

/** Drops the sends whose message the chat now shows. */
export function confirmEchoes(threadKey: string, seqs: Seqs) {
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
