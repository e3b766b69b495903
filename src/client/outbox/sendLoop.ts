/** Delivers what waits in the outbox, one send after another, in the order in which they were made. */
import { CLIENT_UPDATE_REQUIRED_STATUS } from "@/contract/base/clientBuild";
import { isServerUnreachable } from "@/shared/failures/failureKinds";
import { errorStatus, isUnauthorizedError } from "@/shared/request/retry";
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
import { endPause, isResting, retryLater } from "./retryPause";
import type { OutboxHost, OutboxScope, SendRequest, UnsentSend } from "./unsentSend";

let running: Promise<void> | undefined;
/** Asked for while a run was under way. */
let again: { force: boolean } | undefined;

/** `force` tries the first send even when the server seems to be away. */
export function sendWaitingMessages(force = false): Promise<void> {
  if (running) {
    again = { force: force || again?.force === true };
    return running;
  }
  const run = runPasses(force).finally(() => {
    running = undefined;
    const request = takeRequest();
    if (request) void sendWaitingMessages(request.force);
  });
  running = run;
  return run;
}

function takeRequest() {
  const request = again;
  again = undefined;
  return request;
}

async function runPasses(firstForce: boolean) {
  let pass: { force: boolean } | undefined = { force: firstForce };
  while (pass) {
    let { force } = pass;
    for (let host = outboxHost(); host && maySend(host, force); host = outboxHost()) {
      force = false;
      if ((await sendNext(host)) === "stop") break;
    }
    pass = takeRequest();
  }
}

const maySend = (host: OutboxHost, force: boolean) =>
  !isResting(host.scope()?.apiBase) && (force || host.serverReachable());

interface Attempt {
  host: OutboxHost;
  /** As it was when the attempt began: another one means another session or place. */
  scope: OutboxScope | null;
}

async function sendNext(host: OutboxHost): Promise<"stop" | "go on"> {
  const scope = host.scope();
  const waiting = unsentSendList.get().find((send) => send.state === "queued" && isInScope(send));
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
  endPause();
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
  const isDoubted = isUnauthorizedError(answerIn(failure)) && !doubted.delete(send.clientNonce);
  const state = isDoubted ? "queued" : stateAfter(failure);
  const failed: UnsentSend = {
    ...send,
    state,
    imageConfirmation: isImageInputConfirmation(failure),
    error: host.errorText(failure),
  };
  putSend(failed);
  if (state !== "queued") {
    // An outdated app has its own words.
    if (errorStatus(failure) !== CLIENT_UPDATE_REQUIRED_STATUS) host.notDelivered(failed);
    return "go on";
  }
  if (isDoubted && (await host.isSignedIn())) {
    doubted.add(send.clientNonce);
    return "go on";
  }
  retryLater(send.apiBase, answerIn(failure), () => void sendWaitingMessages(true));
  return "stop";
}

/**
 * Sends that were refused although the session lives. The first such refusal says nothing about the
 * message, the second one does.
 */
const doubted = new Set<string>();

/** Refusals that another attempt may pass: a timeout, a conflict, a hurry, an outdated client. */
const WORTH_ANOTHER_TRY = [401, 408, 409, 425, 426];

/** What the server said. It lies behind the failure when the question for consent met it. */
function answerIn(failure: unknown): unknown {
  const { cause } = (failure ?? {}) as { cause?: unknown };
  return errorStatus(failure) === undefined && errorStatus(cause) !== undefined ? cause : failure;
}

function stateAfter(failure: unknown): UnsentSend["state"] {
  const own = errorStatus(failure);
  if (isServerUnreachable(failure) || errorStatus(answerIn(failure)) === 429) return "queued";
  if (isModelRequiredSendError(failure) || own === undefined) return "failed";
  return own >= 400 && own < 500 && !WORTH_ANOTHER_TRY.includes(own) ? "refused" : "failed";
}
