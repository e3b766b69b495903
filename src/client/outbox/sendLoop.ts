/** Delivers what waits in the outbox, one send after another, in the order in which they were made. */
import { isServerUnreachable } from "@/shared/failures/failureKinds";
import { errorStatus } from "@/shared/request/retry";
import { isImageInputConfirmation, isModelRequiredSendError } from "@/shared/runs/runErrorTexts";
import { deliverSend } from "./deliverSend";
import {
  awaitsEcho,
  findSend,
  isInScope,
  isMemoryOnly,
  noteDelivered,
  outboxHost,
  outboxSession,
  putSend,
  removeSends,
  unsentSendList,
} from "./outboxStore";
import type { OutboxHost, SendRequest, UnsentSend } from "./unsentSend";

let running: Promise<void> | undefined;
/** Asked for while a run was under way, in the life of the outbox that it names. */
let again: { session: number; force: boolean } | undefined;

/** `force` tries the first send even when the server seems to be away. */
export function sendWaitingMessages(force = false): Promise<void> {
  if (running) {
    again = { session: outboxSession(), force: force || again?.force === true };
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
  const request = again?.session === outboxSession() ? again : undefined;
  again = undefined;
  return request;
}

async function runPasses(firstForce: boolean) {
  let pass: { force: boolean } | undefined = { force: firstForce };
  while (pass) {
    let { force } = pass;
    for (let host = outboxHost(); host && (force || host.serverReachable()); host = outboxHost()) {
      force = false;
      if ((await sendNext(host)) === "stop") break;
    }
    pass = takeRequest();
  }
}

async function sendNext(host: OutboxHost): Promise<"stop" | "go on"> {
  const waiting = unsentSendList.get().find((send) => send.state === "queued" && isInScope(send));
  if (!waiting) return "stop";
  const send: UnsentSend = { ...waiting, state: "pending" };
  putSend(send);
  let seq: number | undefined;
  try {
    const full = isMemoryOnly(send) ? send : await host.disk.hydrate(send);
    seq = await deliverSend(full, scopedRequest(host, send), (attachmentId, artifactId) => {
      const { artifactIds } = current(send);
      const known = new Map(artifactIds).set(attachmentId, artifactId);
      if (isInScope(send)) putSend({ ...current(send), artifactIds: known });
    });
  } catch (failure) {
    return isInScope(send) ? settleFailed(host, current(send), failure) : "go on";
  }
  if (isInScope(send)) settleDelivered(current(send), seq);
  return "go on";
}

const current = (send: UnsentSend) => findSend(send) ?? send;

/** Every request checks first that the send still belongs to this session. */
function scopedRequest(host: OutboxHost, send: UnsentSend): SendRequest {
  const request = host.requestFor(send.spaceId);
  return async (...args) => {
    if (!isInScope(send)) throw new Error("Session changed");
    return request(...args);
  };
}

function settleDelivered(send: UnsentSend, seq: number | undefined) {
  const { originThreadKey, reroutedToGroup } = send.payload;
  const accepted = seq === undefined ? send : { ...send, acceptedSeq: seq };
  if (seq !== undefined && !reroutedToGroup && awaitsEcho(originThreadKey, seq)) {
    putSend(accepted);
  } else {
    removeSends(({ clientNonce }) => clientNonce === send.clientNonce);
  }
  noteDelivered(accepted);
}

function settleFailed(host: OutboxHost, send: UnsentSend, failure: unknown): "stop" | "go on" {
  const state = stateAfter(failure);
  const failed: UnsentSend = {
    ...send,
    state,
    imageConfirmation: isImageInputConfirmation(failure),
    error: host.errorText(failure),
  };
  putSend(failed);
  // It goes out by itself once the server is back.
  if (state === "queued") return "stop";
  host.notDelivered(failed);
  return "go on";
}

/** Refusals that another attempt may pass: a timeout, a conflict, a hurry, an outdated client. */
const WORTH_ANOTHER_TRY = [408, 409, 425, 426];

function stateAfter(failure: unknown): UnsentSend["state"] {
  const own = errorStatus(failure);
  const status = own ?? errorStatus((failure as { cause?: unknown } | null)?.cause);
  if (isServerUnreachable(failure) || status === 429) return "queued";
  if (isModelRequiredSendError(failure) || own === undefined) return "failed";
  return own >= 400 && own < 500 && !WORTH_ANOTHER_TRY.includes(own) ? "refused" : "failed";
}
