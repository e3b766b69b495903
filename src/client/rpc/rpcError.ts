import { CLIENT_UPDATE_REQUIRED_STATUS } from "@/contract/base/clientBuild";
import { parseRetryAfter } from "@/shared/request/retry";
import { errorText } from "../errors/errorText";
import { noteUpdateRequired } from "../server/requestContext";

/** A refusal of the server. Its message is fit to be shown. */
export class RpcError extends Error {
  data?: unknown;

  constructor(
    message: string,
    readonly status: number,
    readonly code: string | undefined,
    readonly retryAfterMs: number | undefined,
  ) {
    super(message);
  }
}

export function httpError(message: string, response: Response, code?: string): RpcError {
  if (response.status === CLIENT_UPDATE_REQUIRED_STATUS) noteUpdateRequired();
  const retryAfterMs = parseRetryAfter(response.headers.get("retry-after"));
  return new RpcError(message, response.status, code, retryAfterMs);
}

/** An aborted request fails with the reason of the abort, any other with a text for people. */
export function requestError(cause: unknown, signal: AbortSignal): unknown {
  if (signal.aborted) return signal.reason ?? cause;
  return new Error(errorText(cause), { cause });
}
