/**
 * Follows one thread live, from a cursor until the stream ends, falls silent or is no longer
 * wanted. Whoever follows a thread for longer calls it again.
 */
import type { ProductEvent } from "@/contract/thread/messagesAndEvents";
import { isServerUnreachable, isUnreachableStatus } from "@/shared/failures/failureKinds";
import { displayIdentityEvent } from "@/shared/identity/displayPass";
import { cancelResponseBody, requestDeadline } from "@/shared/request/abort";
import { noteAnswered } from "../cache/changes";
import { identityLabels } from "../errors/identityLabels";
import { noteServerReachable } from "../rpc/reachability";
import { MAX_MOBILE_RPC_RESPONSE_BYTES } from "../rpc/rpc";
import { httpError } from "../rpc/rpcError";
import {
  type ApiRequestContext,
  captureApiRequestContext,
  isCurrentContext,
} from "../server/requestContext";
import { fetchServer } from "../server/serverHeaders";
import { EventFrames, frameData } from "./eventFrames";
import type { ThreadTarget } from "./threadTarget";

export const IDLE_TIMEOUT_MS = 45_000;
/** For the answer to begin. A server that takes the request and stays silent has no stream. */
export const OPENING_TIMEOUT_MS = 20_000;

export async function subscribeThread(
  target: ThreadTarget,
  cursor: number,
  onEvent: (event: ProductEvent) => void,
  signal: AbortSignal,
  spaceId?: string | null,
): Promise<void> {
  const context = await captureApiRequestContext(spaceId);
  const stream = await openStream(target, cursor, context, signal);
  const reader = stream.getReader();
  const frames = new EventFrames(MAX_MOBILE_RPC_RESPONSE_BYTES);
  const deliver = (frame: string) => {
    try {
      const event = readEvent(frame);
      if (!event || !isCurrentContext(context)) return;
      onEvent(displayIdentityEvent(event, identityLabels()));
      noteAnswered(event.type);
    } catch {
      // One event that can't be read costs this event alone.
    }
  };
  const silence = endWhenSilent(reader, signal);
  try {
    while (!signal.aborted) {
      const { value } = await reader.read();
      if (!value) break;
      silence.isBroken();
      frames.read(value, deliver);
    }
  } catch (error) {
    noteFailure(error, context, signal);
    throw error;
  } finally {
    silence.dispose();
    reader.releaseLock();
  }
}

async function openStream(
  target: ThreadTarget,
  cursor: number,
  context: ApiRequestContext,
  signal: AbortSignal,
): Promise<ReadableStream<Uint8Array>> {
  const headers = {
    "content-type": "application/json",
    accept: "text/event-stream",
    // A gateway may compress whatever it can, and phones unpack some kinds only in large pieces.
    "accept-encoding": "identity",
    origin: "tuvi://",
    ...context.headers,
  };
  const body = JSON.stringify({ json: { ...target, cursor } });
  const url = `${context.apiBase}/rpc/threads/subscribe`;
  // Once the stream is open, whoever reads it also ends it.
  const opening = requestDeadline(OPENING_TIMEOUT_MS, "Request timed out", signal);
  const init = { method: "POST", headers, body, signal: opening.signal };
  const response = await fetchServer(url, init, context.apiBase)
    .catch((error) => {
      noteFailure(error, context, signal);
      throw error;
    })
    .finally(opening.dispose);
  if (isCurrentContext(context)) noteServerReachable(!isUnreachableStatus(response.status));
  if (!response.ok || !response.body) {
    cancelResponseBody(response);
    throw httpError(`rpc threads/subscribe failed (${response.status})`, response);
  }
  return response.body;
}

function noteFailure(error: unknown, context: ApiRequestContext, signal: AbortSignal) {
  if (isCurrentContext(context) && !signal.aborted && isServerUnreachable(error)) {
    noteServerReachable(false);
  }
}

/**
 * Ends a stream that stays silent for too long, or that is no longer wanted. An answer comes in a
 * hundred pieces a second, so this sets no timer for each of them.
 */
function endWhenSilent(reader: ReadableStreamDefaultReader, signal: AbortSignal) {
  let heardAt = Date.now();
  let timer: ReturnType<typeof setTimeout>;
  const end = () => void reader.cancel().catch(() => {});
  const look = () => {
    const left = heardAt + IDLE_TIMEOUT_MS - Date.now();
    if (left > 0) timer = setTimeout(look, left);
    else end();
  };
  look();
  signal.addEventListener("abort", end, { once: true });
  if (signal.aborted) end();
  return {
    isBroken: () => {
      heardAt = Date.now();
    },
    dispose: () => {
      clearTimeout(timer);
      signal.removeEventListener("abort", end);
      end();
    },
  };
}

function readEvent(frame: string): ProductEvent | undefined {
  const data = frameData(frame);
  const event = data && JSON.parse(data).json;
  return event?.type && event.type !== "heartbeat" ? event : undefined;
}
