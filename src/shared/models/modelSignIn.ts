/** Waits until a sign-in at a model provider is through, and keeps one attempt at a time. */
import type { ProcedureReply } from "@/contract/procedures/types";
import { abortableDelay } from "../request/abort";

type SignInState = ProcedureReply<"models/completeOAuth">;

interface WaitOptions {
  attempts?: number;
  pollIntervalMs?: number;
  signal?: AbortSignal;
}

export async function waitForModelOAuthCompletion(
  check: () => Promise<SignInState>,
  { attempts = 180, pollIntervalMs = 5_000, signal }: WaitOptions = {},
): Promise<SignInState> {
  for (let attempt = 1; attempt <= attempts; attempt += 1) {
    throwIfAborted(signal);
    const state = await check();
    throwIfAborted(signal);
    if (state.status === "ready") return state;
    if (state.status === "error") throw new Error(state.error);
    if (attempt < attempts) await abortableDelay(pollIntervalMs, signal);
  }
  throw new Error("Sign-in timed out. Try again.");
}

function throwIfAborted(signal: AbortSignal | undefined) {
  if (signal?.aborted) throw signal.reason ?? new Error("OAuth polling cancelled");
}

export interface AttemptHolder {
  current: AbortController | null;
}

/** An attempt that has been replaced ends nothing. */
export function finishModelOAuthAttempt(
  holder: AttemptHolder,
  attempt: AbortController,
  done: () => void,
): void {
  if (holder.current !== attempt) return;
  holder.current = null;
  done();
}

export function cancelModelOAuthAttempt(holder: AttemptHolder, done: () => void): void {
  const attempt = holder.current;
  attempt?.abort();
  // Whoever heard of the end may have begun anew.
  if (holder.current !== attempt) return;
  holder.current = null;
  done();
}
