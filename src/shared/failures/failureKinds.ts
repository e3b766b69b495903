/** What kind of failure a caught value is. Anything can be thrown, so anything can be asked about. */

interface Level {
  name?: unknown;
  message?: unknown;
  code?: unknown;
  status?: unknown;
  cause?: unknown;
}

/** Failures wrap one another, and may do so in a circle. */
const DEEPEST_CAUSE = 4;

const isRecord = (value: unknown): value is Level => typeof value === "object" && value !== null;
const isError = (value: unknown): value is Error & Level => value instanceof Error;

function hasCause(
  failure: unknown,
  isReadable: (value: unknown) => value is Level,
  test: (level: Level) => boolean,
): boolean {
  let level = failure;
  for (let depth = 0; depth < DEEPEST_CAUSE && isReadable(level); depth++) {
    if (test(level)) return true;
    level = level.cause;
  }
  return false;
}

/** Platforms word a dead network differently, and few give it a code. */
const NETWORK_MESSAGE =
  /^(?:failed to fetch|load failed|fetch failed|network ?error|network request failed)|networkerror when attempting|could not connect to the server|internet connection appears to be offline/i;
const NETWORK_CODES: readonly unknown[] = [
  "ECONNREFUSED",
  "ECONNRESET",
  "ENOTFOUND",
  "EAI_AGAIN",
  "EHOSTUNREACH",
  "ENETUNREACH",
  "ETIMEDOUT",
];

export function isNetworkFailure(failure: unknown): boolean {
  return hasCause(
    failure,
    isError,
    ({ message, code }) =>
      NETWORK_CODES.includes(code) ||
      (typeof message === "string" && NETWORK_MESSAGE.test(message.trim())),
  );
}

/** Nobody waits for the answer any more: time ran out, or the user left. */
export function isAbandonedRequest(failure: unknown): boolean {
  return hasCause(
    failure,
    isRecord,
    ({ name }) => name === "TimeoutError" || name === "AbortError",
  );
}

export function isConnectionFailure(failure: unknown): boolean {
  return isNetworkFailure(failure) || isAbandonedRequest(failure);
}

export function isUnreachableStatus(status: unknown): boolean {
  return status === 502 || status === 503 || status === 504;
}

export function isServerUnreachable(failure: unknown): boolean {
  const isSilent = ({ name, status }: Level) =>
    name === "TimeoutError" || isUnreachableStatus(status);
  return isNetworkFailure(failure) || hasCause(failure, isError, isSilent);
}

/**
 * Whoever answered was not the service: a router that has its address now, or the page of a hotel's
 * network. That decides nothing about a session, nor about what somebody has written.
 */
export class ForeignAnswer extends Error {
  override readonly name = "ForeignAnswer";
}

export const isForeignAnswer = (failure: unknown): boolean =>
  hasCause(failure, isError, ({ name }) => name === "ForeignAnswer");
