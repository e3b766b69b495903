/** Whether a failed request is worth another try, and when. */
import { isForeignAnswer, isServerUnreachable } from "../failures/failureKinds";
import { abortableDelay } from "./abort";

/** Nobody waits longer than this, whatever a server asks for. */
export const MAX_RETRY_AFTER_MS = 300_000;

const fieldsOf = (error: unknown): { status?: unknown; retryAfterMs?: unknown } =>
  typeof error === "object" && error !== null ? error : {};

export function errorStatus(error: unknown): number | undefined {
  const { status } = fieldsOf(error);
  return typeof status === "number" && Number.isInteger(status) ? status : undefined;
}

export const isUnauthorizedError = (error: unknown): boolean =>
  errorStatus(error) === 401 && !isForeignAnswer(error);

/** What was asked for is gone. */
export const isNotFoundError = (error: unknown): boolean =>
  errorStatus(error) === 404 && !isForeignAnswer(error);

/** The server's refusals are final, except those that ask for patience. */
export function isRetryableError(error: unknown): boolean {
  const status = errorStatus(error) ?? 0;
  return status < 400 || status >= 500 || [408, 429].includes(status) || isForeignAnswer(error);
}

/** Reads a "retry-after" header, which holds seconds or a date. */
export function parseRetryAfter(
  value: string | null | undefined,
  now = Date.now(),
): number | undefined {
  const text = value?.trim();
  if (!text) return undefined;
  const delay = /^\d+$/.test(text) ? Number(text) * 1000 : Date.parse(text) - now;
  return Number.isFinite(delay) ? Math.min(Math.max(delay, 0), MAX_RETRY_AFTER_MS) : undefined;
}

export function retryDelayMs(error: unknown, base: number): number {
  const { retryAfterMs } = fieldsOf(error);
  const asked = typeof retryAfterMs === "number" && Number.isFinite(retryAfterMs);
  if (!asked || retryAfterMs < 0) return base;
  return Math.min(Math.max(retryAfterMs, base), MAX_RETRY_AFTER_MS);
}

/** So long a caller waits for a network that is gone for a moment. */
export const NETWORK_GAP_MS = 8_000;
const FIRST_WAIT_MS = 1_000;
const LONGEST_WAIT_MS = 4_000;

/** For what may be asked twice. Another refusal than that of the network is final. */
export async function untilReached<Reply>(
  request: () => Promise<Reply>,
  patienceMs: number,
  signal?: AbortSignal,
): Promise<Reply> {
  const end = Date.now() + patienceMs;
  for (let wait = FIRST_WAIT_MS; ; wait = Math.min(wait * 2, LONGEST_WAIT_MS)) {
    try {
      return await request();
    } catch (failure) {
      if (Date.now() + wait > end || !isServerUnreachable(failure)) throw failure;
      await abortableDelay(wait, signal);
      if (signal?.aborted) throw failure;
    }
  }
}
