/**
 * What to do when the page that shows a computer's screen loses its line: wait until the server has
 * it again and load it anew, but not over and over.
 */
import { abortableDelay } from "../request/abort";

export const SCREEN_PAGE_STATES = [
  "loading",
  "connecting",
  "connected",
  "failed",
  "disconnected",
] as const;
export type ScreenPageState = (typeof SCREEN_PAGE_STATES)[number];

/** From the drop to the first look whether the page is back. */
export const SCREEN_RECONNECT_DELAY_MS = 1_000;
/** Between two reconnects that nobody asked for. */
export const SCREEN_RECONNECT_EVERY_MS = 30_000;
/** Between two looks. */
export const SCREEN_RECONNECT_PROBE_MS = 1_000;
/** For all looks together. */
export const SCREEN_RECONNECT_WAIT_MS = 15_000;
/** Marks a request that only wants to know whether the page can be served. */
export const SCREEN_PROBE_PARAM = "tuvi_probe";

type Decision = "none" | "error" | "reconnect";

export interface ScreenReconnect {
  /** A page begins to load. */
  loaded(): void;
  report(state: ScreenPageState, now?: number): Decision;
}

export function createScreenReconnect(): ScreenReconnect {
  let isConnected = false;
  let lastReconnect = Number.NEGATIVE_INFINITY;
  return {
    loaded() {
      isConnected = false;
    },
    report(state, now = Date.now()) {
      if (state === "connected") isConnected = true;
      if (state !== "disconnected" && state !== "failed") return "none";
      if (!isConnected || now - lastReconnect < SCREEN_RECONNECT_EVERY_MS) return "error";
      isConnected = false;
      lastReconnect = now;
      return "reconnect";
    },
  };
}

/** For whoever shows several screens side by side. */
export function createScreenReconnects() {
  const byKey = new Map<string, ScreenReconnect>();
  return {
    for(key: string): ScreenReconnect {
      const known = byKey.get(key) ?? createScreenReconnect();
      byKey.set(key, known);
      return known;
    },
  };
}

export function screenProbeUrl(url: string): string {
  const [base = "", fragment] = url.split("#");
  const probe = `${base}${base.includes("?") ? "&" : "?"}${SCREEN_PROBE_PARAM}=1`;
  return fragment === undefined ? probe : `${probe}#${fragment}`;
}

/** An HTTP status, 0 for a page that leads elsewhere, or null where nothing answers yet. */
export type ScreenProbe = (signal: AbortSignal) => Promise<number | null>;

interface WaitOptions {
  signal?: AbortSignal;
  sleep?: (ms: number, signal?: AbortSignal) => Promise<void>;
  now?: () => number;
}

export async function waitForScreenPage(
  probe: ScreenProbe,
  { signal, sleep = abortableDelay, now = Date.now }: WaitOptions = {},
): Promise<"ready" | "refused" | "timeout" | "cancelled"> {
  const deadline = now() + SCREEN_RECONNECT_WAIT_MS;
  for (;;) {
    if (signal?.aborted) return "cancelled";
    const left = deadline - now();
    if (left <= 0) return "timeout";
    const status = await probeOnce(probe, left, signal);
    if (signal?.aborted) return "cancelled";
    if (status === "expired") return "timeout";
    if (status !== null && status >= 200 && status <= 299) return "ready";
    if (status !== null && status !== 502 && status !== 503) return "refused";
    if (deadline - now() <= SCREEN_RECONNECT_PROBE_MS) return "timeout";
    await sleep(SCREEN_RECONNECT_PROBE_MS, signal);
  }
}

/** A probe that hangs is given up when time is up, or when nobody waits for it any more. */
async function probeOnce(probe: ScreenProbe, ms: number, signal: AbortSignal | undefined) {
  const own = new AbortController();
  const end = new AbortController();
  const stop = () => end.abort();
  signal?.addEventListener("abort", stop);
  try {
    return await Promise.race([
      probe(own.signal).catch(() => null),
      abortableDelay(ms, end.signal).then(() => "expired" as const),
    ]);
  } finally {
    signal?.removeEventListener("abort", stop);
    stop();
    own.abort();
  }
}
