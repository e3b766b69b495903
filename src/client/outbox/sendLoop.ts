/** Delivers what waits in the outbox, in each chat in the order in which it was written. */
import { CLIENT_UPDATE_REQUIRED_STATUS } from "@/contract/base/clientBuild";
import { isForeignAnswer, isServerUnreachable } from "@/shared/failures/failureKinds";
import { errorStatus, isUnauthorizedError, retryDelayMs } from "@/shared/request/retry";
import { isImageInputConfirmation, isModelRequiredSendError } from "@/shared/runs/runErrorTexts";
import { deliverSend } from "./deliverSend";
import {
  awaitsEcho,
  findSend,
  isInScope,
  isMemoryOnly,
  noteDelivered,
  outboxHost,
  putSend,
  removeSends,
  unsentSendList,
} from "./outboxStore";
import type { OutboxHost, OutboxScope, SendRequest, UnsentSend } from "./unsentSend";

/** Sends one message after another. */
class Lane {
  running: Promise<void> | undefined;
  /** Asked for while a run was under way. */
  private again: { force: boolean } | undefined;

  constructor(readonly takes: (send: UnsentSend) => boolean) {}

  run(force: boolean) {
    if (this.running) {
      this.again = { force: force || this.again?.force === true };
      return;
    }
    this.running = this.runPasses(force).finally(() => {
      this.running = undefined;
      const request = this.takeRequest();
      if (request) this.run(request.force);
    });
  }

  private takeRequest() {
    const request = this.again;
    this.again = undefined;
    return request;
  }

  private async runPasses(firstForce: boolean) {
    let pass: { force: boolean } | undefined = { force: firstForce };
    while (pass) {
      let { force } = pass;
      for (let host = outboxHost(); host && maySend(host, force); host = outboxHost()) {
        force = false;
        if ((await sendNext(host, this)) === "stop") break;
        // The next message of the same chat may be on another lane.
        for (const lane of lanes) if (lane !== this) lane.run(false);
      }
      pass = this.takeRequest();
    }
  }
}

const hasFilesToSend = ({ payload, artifactIds }: UnsentSend) =>
  payload.attachments.some(({ id }) => !artifactIds.has(id));

/** A file may take minutes, and what was written to others meanwhile doesn't wait for it. */
const lanes = [new Lane(hasFilesToSend), new Lane((send) => !hasFilesToSend(send))];

/**
 * `force` tries the first send even when the server seems to be away. Completes when nothing is on its
 * way any more.
 */
export async function sendWaitingMessages(force = false): Promise<void> {
  for (const lane of lanes) lane.run(force);
  while (lanes.some(({ running }) => running)) {
    await Promise.all(lanes.map(({ running }) => running));
  }
}

const maySend = (host: OutboxHost, force: boolean) => force || host.serverReachable();

interface Attempt {
  host: OutboxHost;
  /** The scope when the attempt began: another one means another session or place. */
  scope: OutboxScope | null;
}

const chatOf = ({ payload }: UnsentSend) => payload.groupTarget ?? payload.botTarget;

/** The first send that waits for this lane, and for nothing that was written before to the same chat. */
function nextFor({ takes }: Lane): UnsentSend | undefined {
  const chats = new Set<string | undefined>();
  return unsentSendList.get().find((send) => {
    const isOnItsWay = send.state === "pending" && send.acceptedSeq === undefined;
    if (!isInScope(send) || !(send.state === "queued" || isOnItsWay)) return false;
    const isFirst = !chats.has(chatOf(send));
    chats.add(chatOf(send));
    return isFirst && !isOnItsWay && takes(send);
  });
}

async function sendNext(host: OutboxHost, lane: Lane): Promise<"stop" | "go on"> {
  const scope = host.scope();
  const waiting = nextFor(lane);
  if (!waiting) return "stop";
  const send: UnsentSend = { ...waiting, state: "pending" };
  putSend(send);
  let seq: number | undefined;
  try {
    const full = isMemoryOnly(send) ? send : await host.disk.hydrate(send);
    seq = await deliverSend(full, scopedRequest(host, send), (attachmentId, artifactId) => {
      const known = findSend(send);
      if (!known) return;
      const artifactIds = new Map(known.artifactIds).set(attachmentId, artifactId);
      putSend({ ...known, artifactIds });
    });
  } catch (failure) {
    const known = findSend(send);
    return known ? settleFailed({ host, scope }, known, failure) : "go on";
  }
  const known = findSend(send);
  if (known) settleDelivered(known, seq);
  return "go on";
}

/** Every request checks first that whoever wrote the message is still signed in. */
function scopedRequest(host: OutboxHost, send: UnsentSend): SendRequest {
  const request = host.requestFor(send.spaceId);
  return async (...args) => {
    if (!isInScope(send)) throw new Error("Session changed");
    return request(...args);
  };
}

function settleDelivered(send: UnsentSend, seq: number | undefined) {
  doubted.delete(send.clientNonce);
  const { originThreadKey, reroutedToGroup } = send.payload;
  const accepted = seq === undefined ? send : { ...send, acceptedSeq: seq };
  const isOurs = isInScope(send);
  if (isOurs && seq !== undefined && !reroutedToGroup && awaitsEcho(originThreadKey, seq)) {
    putSend(accepted);
  } else {
    removeSends(({ clientNonce }) => clientNonce === send.clientNonce);
  }
  if (isOurs) noteDelivered(accepted);
}

async function settleFailed(
  { host, scope }: Attempt,
  send: UnsentSend,
  failure: unknown,
): Promise<"stop" | "go on"> {
  if (host.scope() !== scope) {
    // The session ended under way. The message goes out when its owner is back.
    putSend({ ...send, state: "queued" });
    return "go on";
  }
  const mayBeAboutAll = isUnauthorizedError(answerIn(failure)) || isForeignAnswer(failure);
  const isDoubted = mayBeAboutAll && !doubted.delete(send.clientNonce);
  const state = isDoubted ? "queued" : stateAfter(failure);
  const failed: UnsentSend = {
    ...send,
    state,
    imageConfirmation: isImageInputConfirmation(failure),
    error: host.errorText(failure),
  };
  putSend(failed);
  if (state !== "queued") {
    host.notDelivered(failed);
    return "go on";
  }
  if (isDoubted && (await host.isSignedIn())) {
    doubted.add(send.clientNonce);
    return "go on";
  }
  // Only another version of the app can send it, and that begins with what waits.
  if (isOutdated(failure)) return "stop";
  if (host.serverReachable()) retryAfter(retryDelayMs(answerIn(failure), RETRY_MS));
  return "stop";
}

const RETRY_MS = 15_000;
let retry: ReturnType<typeof setTimeout> | undefined;

/** For a server that is there and takes nothing now. One that comes back starts the loop by itself. */
function retryAfter(delayMs: number) {
  clearTimeout(retry);
  retry = setTimeout(() => void sendWaitingMessages(), delayMs);
}

/**
 * Sends that were refused, or answered by a stranger, although the session lives. The first time says
 * nothing about the message, the second one does.
 */
const doubted = new Set<string>();

/** Refusals that another attempt may pass: a timeout, a conflict, a hurry. */
const WORTH_ANOTHER_TRY = [401, 408, 409, 425];

/** What the server said. If the question for consent met it, it is the cause of the failure. */
function answerIn(failure: unknown): unknown {
  const { cause } = (failure ?? {}) as { cause?: unknown };
  return errorStatus(failure) === undefined && errorStatus(cause) !== undefined ? cause : failure;
}

const isOutdated = (failure: unknown) =>
  errorStatus(answerIn(failure)) === CLIENT_UPDATE_REQUIRED_STATUS;

function stateAfter(failure: unknown): UnsentSend["state"] {
  const own = errorStatus(failure);
  const mustWait = isOutdated(failure) || errorStatus(answerIn(failure)) === 429;
  if (mustWait || isServerUnreachable(failure)) return "queued";
  if (isModelRequiredSendError(failure) || isForeignAnswer(failure) || own === undefined) {
    return "failed";
  }
  return own >= 400 && own < 500 && !WORTH_ANOTHER_TRY.includes(own) ? "refused" : "failed";
}
