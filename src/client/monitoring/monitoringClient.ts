/**
 * Reports to the server that the app talks to, when that server wants it. Each configuration has a
 * generation; whatever belongs to an older one ends at its next step.
 */
import { type CrashClient, type CrashEvent, crashReporting } from "@/platform/crashReporting";
import { http } from "@/platform/http";
import { isAbandonedRequest } from "@/shared/failures/failureKinds";
import { createTaskQueue } from "@/shared/state/taskQueue";
import { withoutChildSessionTelemetry } from "../session/childSession";
import { errorReporter } from "./errorReporter";
import { openLaunchErrorWindow, reportLaunchError } from "./launchErrors";
import { isMonitoringUserId, nativeMonitoringDsn, sanitizeMonitoringEvent } from "./sanitize";
import {
  clearStartupError,
  readStartupError,
  type SavedCrash,
  type SyncStore,
} from "./startupRecords";

const CONFIG_TIMEOUT_MS = 8_000;
export const MOBILE_TAGS = { surface: "mobile" } as const;

type Fetch = typeof http.fetch;
type Headers = Record<string, string>;

let client: CrashClient | undefined;
/**
 * Goes up with each new configuration and each reset. Asynchronous steps keep the number they
 * began with and compare it after waiting.
 */
let generation = 0;
/**
 * done turns true once a client runs. After a failure it stays false, so the same key may be tried
 * again.
 */
let configured: { key: string; done: boolean } | undefined;
let running: Promise<void> | undefined;
let request: AbortController | undefined;
let screen = "other";
let store: SyncStore | undefined;
const enqueue = createTaskQueue();

export const activeCrashClient = () => client;

const keyOf = (apiBase: string, headers: Headers) => JSON.stringify([apiBase, headers]);

/** Never fails. A call that repeats the last one joins it. */
export function configureMobileMonitoring(
  apiBase: string,
  headers: Headers,
  fetch: Fetch = http.fetch,
): Promise<void> {
  openLaunchErrorWindow(store, apiBase);
  const key = keyOf(apiBase, headers);
  // While the same key is still being set up, callers share that promise; once it is done they get
  // a settled one.
  if (configured?.key === key && (configured.done || running)) return running ?? Promise.resolve();

  // The very first configuration comes before the session is known, and what waits is kept for it.
  const refines = configured?.key === keyOf(apiBase, {});
  // Going from no headers to session headers on the same server keeps the waiting reports and the
  // startup crash. Another server, or a change from one set of headers to another, drops both.
  if (configured && configured.key !== key && !refines) {
    errorReporter.reset();
    startupCrash.drop();
  }
  request?.abort();
  const own = { key, done: false };
  configured = own;
  generation += 1;
  const current = generation;
  client?.setUser(null);

  const run: Promise<void> = enqueue(() => configure(apiBase, headers, fetch, current))
    .then((active) => {
      own.done = active;
    })
    .catch(() => {})
    .finally(() => {
      // An older run may end after a newer one has begun, and must not clear the newer one's
      // promise.
      if (running === run) running = undefined;
    });
  running = run;
  return run;
}

/** Gives whether the server wants reports. */
async function configure(apiBase: string, headers: Headers, fetch: Fetch, current: number) {
  const isStale = () => current !== generation;
  if (isStale()) return false;
  const old = client;
  // Taken away before the wait, so that nobody gets a client that is closing. A failed close
  // doesn't hold up the next configuration.
  client = undefined;
  await old?.close().catch(() => {});
  if (isStale()) return false;
  const config = await loadConfiguration(apiBase, headers, fetch);
  if (!config || isStale()) return false;
  const start = await crashReporting.load();
  if (isStale()) return false;

  const userId = isMonitoringUserId(config.userId) ? config.userId : undefined;
  const active = start({
    dsn: nativeMonitoringDsn(apiBase, config.dsn, MOBILE_TAGS.surface),
    ...(config.environment && { environment: config.environment }),
    // Returning null discards the event, so a client of an older generation sends nothing more,
    // even before it is closed.
    beforeSend: (event, cause) => (isStale() ? null : filtered(event, cause, userId)),
  });
  client = active;
  const tags = { ...MOBILE_TAGS, screen, "mobile.platform": "android" };
  for (const [name, value] of Object.entries(tags)) active.setTag(name, value);
  active.setUser(userId ?? null);
  // Installing hands over the waiting reports at once, so the client has its tags and user by now.
  // The operation and surface come last and win over given tags of the same name.
  errorReporter.install((error, operation, given) => {
    if (!isStale()) active.capture(error, { tags: { ...given, operation, ...MOBILE_TAGS } });
  });
  // Comes after client is set, because a flush that waits for this call reads that variable when
  // it wakes.
  startupCrash.report(active);
  void reportLaunchError(active, store, apiBase, isStale);
  return true;
}

interface MonitoringConfig {
  dsn?: string | null;
  environment?: string | null;
  userId?: unknown;
}

async function loadConfiguration(
  apiBase: string,
  headers: Headers,
  fetch: Fetch,
): Promise<MonitoringConfig | undefined> {
  const own = new AbortController();
  request = own;
  // The timer runs until the body is read as well, since it is cleared in finally. An abort ends
  // in the catch and counts as no configuration.
  const timer = setTimeout(() => own.abort(), CONFIG_TIMEOUT_MS);
  try {
    const { signal } = own;
    const response = await fetch(`${apiBase}/api/monitoring/config`, { headers, signal });
    const config = response.ok ? await response.json() : undefined;
    return config ?? undefined;
  } catch {
    return undefined;
  } finally {
    clearTimeout(timer);
  }
}

function filtered(event: CrashEvent, cause: unknown, userId: string | undefined) {
  // A fatal event is kept even when its cause is an abandoned request.
  if (event.level !== "fatal" && isAbandonedRequest(cause)) return null;
  event.tags = { ...event.tags, "mobile.platform": "android" };
  // A crash of an earlier launch goes without the user id, as somebody else may have been signed
  // in then.
  const fromEarlier = event.tags["startup.previous_launch"] === "true";
  const safe = sanitizeMonitoringEvent(event, fromEarlier ? undefined : userId);
  return withoutChildSessionTelemetry(safe);
}

/** Forgets the configuration and everything that waits: it belonged to another session. */
export function resetMobileMonitoring() {
  // A configuration still under way finds itself stale at its next check and installs no client.
  generation += 1;
  request?.abort();
  startupCrash.drop();
  configured = undefined;
  errorReporter.reset();
  const old = client;
  client = undefined;
  old?.setUser(null);
  if (old) void enqueue(() => old.close()).catch(() => {});
}

export function setMobileMonitoringScreen(name?: string) {
  // Kept even without a client; configure sets it as a tag on the next one.
  screen = name ?? "other";
  client?.setTag("screen", screen);
}

/** The crash of a start, this one or an earlier one, until the server has it. */
export const startupCrash = createStartupCrash();

/**
 * Holds at most one crash. keepIn restores a saved one or note takes a new one, report captures it
 * on a client, and a delivered flush drops it from memory and from the store.
 */
function createStartupCrash() {
  let pending: { error: unknown; earlier?: SavedCrash } | undefined;
  let wake: (() => void) | undefined;

  const drop = () => {
    pending = undefined;
    clearStartupError(store);
  };
  const flushWith = async (active: CrashClient) => {
    const current = generation;
    const delivered = await active.flush();
    // If the client or generation changed during the flush, the crash stays, for what is pending
    // now may belong to a newer configuration.
    if (delivered && active === client && current === generation) drop();
  };
  return {
    drop,
    keepIn(given: SyncStore) {
      store = given;
      const earlier = readStartupError(given);
      pending = earlier && { error: earlier.error, earlier };
    },
    /** False when an older crash still waits: that one is told first. */
    note(error: unknown): boolean {
      // The early error handler saves a crash only after true, so the older record isn't
      // overwritten.
      if (pending) return false;
      pending = { error };
      return true;
    },
    /** Settles once the server has the crash, or never. */
    async flush() {
      // Waits without a limit until report wakes it; the early error handler sets its own limit of
      // two seconds.
      if (!client) {
        await new Promise<void>((resolve) => {
          wake = resolve;
        });
      }
      // Looked up again, because a reset may have removed the client in the meantime.
      if (client) await flushWith(client);
    },
    report(active: CrashClient) {
      if (pending) {
        const { error, earlier } = pending;
        active.capture(error, {
          level: "fatal",
          mechanism: { handled: false, type: "onerror" },
          tags: {
            operation: "mobile.startup",
            ...MOBILE_TAGS,
            ...(earlier && { "startup.previous_launch": "true" }),
          },
          ...(earlier?.release && { release: earlier.release }),
          ...(earlier?.dist && { dist: earlier.dist }),
        });
      }
      // A waiting flush delivers and drops the crash itself once woken. Otherwise report starts
      // the delivery, so it isn't done twice.
      if (wake) wake();
      else if (pending) void flushWith(active).catch(() => {});
      wake = undefined;
    },
  };
}
