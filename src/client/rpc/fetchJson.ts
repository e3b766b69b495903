/** The smaller way to the server, for the sign-in endpoints. Every status is an answer. */
import { requestDeadline, withAbort } from "@/shared/request/abort";
import { readBoundedJsonResponse } from "@/shared/request/boundedRead";
import { currentApiBase } from "../server/apiBase";
import { fetchServer } from "../server/serverHeaders";
import { requestError } from "./rpcError";

const TIMEOUT_MS = 8_000;
export const MAX_MOBILE_AUTH_RESPONSE_BYTES = 262_144;

export interface JsonReply {
  response: Response;
  body: unknown;
  /** The body was not JSON, and `body` is the caller's fallback. */
  invalidJson?: true;
}

/** Without a fallback, a body that is not JSON is a failure. Null is a fallback too. */
export async function fetchMobileJson(
  url: string,
  init: RequestInit,
  ...fallback: [unknown?]
): Promise<JsonReply> {
  const deadline = requestDeadline(TIMEOUT_MS, "Request timed out");
  const { signal, dispose } = deadline;
  try {
    const request = fetchServer(url, { ...init, signal }, currentApiBase());
    const response = await withAbort(request, signal, "Request timed out");
    try {
      const body = await readBoundedJsonResponse(
        response,
        MAX_MOBILE_AUTH_RESPONSE_BYTES,
        deadline,
      );
      return { response, body };
    } catch (error) {
      if (!(error instanceof SyntaxError) || fallback.length === 0) throw error;
      return { response, body: fallback[0], invalidJson: true };
    }
  } catch (error) {
    throw requestError(error, signal);
  } finally {
    dispose();
  }
}
