/** Marks everything that is said in one call, so that the server can tell what belongs to it. */

export const CALL_CLIENT_NONCE_PREFIX = "call:";

/** The call id must be readable from the nonce again, so it can't hold the separator. */
export function callClientNonce(callId: string, ownId: string): string {
  if (callId.includes(":")) throw new Error(`callId must not contain ":": ${callId}`);
  return `${CALL_CLIENT_NONCE_PREFIX}${callId}:${ownId}`;
}

export const isCallClientNonce = (nonce: string | undefined): nonce is string =>
  nonce?.startsWith(CALL_CLIENT_NONCE_PREFIX) === true;

export function callIdFromClientNonce(nonce: string | undefined): string | undefined {
  if (!isCallClientNonce(nonce)) return undefined;
  const rest = nonce.slice(CALL_CLIENT_NONCE_PREFIX.length);
  return rest.slice(0, Math.max(0, rest.lastIndexOf(":"))) || undefined;
}
