/** Waiting for something only as long as somebody wants it. */

/** Ends early when the signal aborts, without failing: the caller looks at its signal afterwards. */
export function abortableDelay(ms: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    if (signal?.aborted) return resolve();
    const end = () => {
      clearTimeout(timer);
      signal?.removeEventListener("abort", end);
      resolve();
    };
    const timer = setTimeout(end, ms);
    signal?.addEventListener("abort", end, { once: true });
  });
}

/** Gives nothing when the work takes longer. It goes on all the same. */
export async function inTime<T>(ms: number, work: T | Promise<T>): Promise<T | undefined> {
  const settled = new AbortController();
  const late = abortableDelay(ms, settled.signal).then(() => undefined);
  try {
    return await Promise.race([work, late]);
  } finally {
    settled.abort();
  }
}

/** Aborts as soon as one of the signals does, for the same reason. */
export function anySignal(signals: readonly AbortSignal[]): AbortSignal {
  // The phone's engine does not have it.
  if (typeof AbortSignal.any === "function") return AbortSignal.any([...signals]);
  const controller = new AbortController();
  const follow = () => {
    for (const signal of signals) signal.removeEventListener("abort", follow);
    controller.abort(signals.find(({ aborted }) => aborted)?.reason);
  };
  if (signals.some(({ aborted }) => aborted)) follow();
  else for (const signal of signals) signal.addEventListener("abort", follow);
  return controller.signal;
}

/** How long somebody waits for an answer. */
export interface Patience {
  signal: AbortSignal;
  /** Called with each piece that arrives: on a slow line, only silence says that no more will come. */
  renew?: () => void;
}

interface Deadline extends Required<Patience> {
  /** To be called when the operation has ended. */
  dispose: () => void;
}

/** A signal that aborts when time is up, and with its parent. Null waits for as long as it takes. */
export function requestDeadline(
  ms: number | null,
  late: string | (() => Error),
  parent?: AbortSignal,
): Deadline {
  const controller = new AbortController();
  const follow = () => controller.abort(parent?.reason);
  const end = () => controller.abort(typeof late === "string" ? new Error(late) : late());
  let timer: ReturnType<typeof setTimeout> | undefined;
  const renew = () => {
    clearTimeout(timer);
    if (ms !== null) timer = setTimeout(end, ms);
  };
  renew();
  if (parent?.aborted) follow();
  else parent?.addEventListener("abort", follow, { once: true });
  const dispose = () => {
    clearTimeout(timer);
    parent?.removeEventListener("abort", follow);
  };
  return { signal: controller.signal, renew, dispose };
}

/**
 * 16 kbit/s. Whoever has used up the month's data has 32 or 64, and the system itself finds out when a
 * line is dead.
 */
const SLOWEST_BYTES_PER_MS = 2;

/** What a request needs to leave, beside the time that its answer may take. */
export const timeToLeave = (body: string) => body.length / SLOWEST_BYTES_PER_MS;

/** Stops waiting when the signal aborts. Whoever runs the operation has to end it. */
export function withAbort<T>(
  operation: Promise<T>,
  signal: AbortSignal,
  message = "Request aborted.",
): Promise<T> {
  return new Promise((resolve, reject) => {
    const abort = () => reject(signal.reason ?? new Error(message));
    if (signal.aborted) abort();
    else signal.addEventListener("abort", abort, { once: true });
    // Listening on also handles the failure of an operation that nobody waits for any more.
    operation.then(resolve, reject).finally(() => signal.removeEventListener("abort", abort));
  });
}

/** Lets go of a reply that nobody will read. */
export function cancelResponseBody(response: Response): void {
  if (response.body) void cancelQuietly(response.body);
}

/** What is being read elsewhere, or has broken already, refuses to be cancelled. */
export async function cancelQuietly(stream: { cancel(): Promise<void> }): Promise<void> {
  try {
    await stream.cancel();
  } catch {}
}
