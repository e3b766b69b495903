/**
 * Two notes in the secure storage, read before anything asynchronous runs: the crash of an earlier
 * start, and since when errors of a launch may be told to this server. Each belongs to one server
 * and is told to no other.
 */
import type { AppInfo } from "@/platform/appInfo";
import type { SecureStorage } from "@/platform/secureStorage";
import { API_BASE_STORAGE_KEY, defaultApiBase } from "../server/serverAddress";
import { sanitizedError } from "./sanitize";

export type SyncStore = Pick<SecureStorage, "getSync" | "setSync">;

const CRASH_KEY = "tuvi.startup-error";
const WINDOW_KEY = "tuvi.launch-error-window";
const LONGEST_CRASH = 8_192;
const LONGEST_WINDOW = 1_024;

const selectedServer = (store: SyncStore) =>
  new URL(store.getSync(API_BASE_STORAGE_KEY) || defaultApiBase()).origin;

function attempt<T>(work: () => T): T | undefined {
  try {
    return work();
  } catch {
    return undefined;
  }
}

export function saveStartupError(error: unknown, store: SyncStore | undefined, app: AppInfo) {
  if (!store) return;
  attempt(() => {
    const { name, message, stack } = sanitizedError(error);
    const { applicationId, version, build } = app;
    const known = applicationId && version && build;
    const record = {
      server: selectedServer(store),
      ...(known && { release: `${applicationId}@${version}+${build}`, dist: build }),
      name: name.slice(0, 128),
      message: message.slice(0, 1_024),
      ...(stack && { stack: stack.slice(0, 4_096) }),
    };
    let text = JSON.stringify(record);
    if (text.length > LONGEST_CRASH && record.stack) {
      const excess = text.length - LONGEST_CRASH;
      const shorter = record.stack.slice(0, Math.max(0, record.stack.length - excess));
      text = JSON.stringify({ ...record, stack: shorter });
    }
    if (text.length <= LONGEST_CRASH) store.setSync(CRASH_KEY, text);
  });
}

export interface SavedCrash {
  error: Error;
  release: string | undefined;
  dist: string | undefined;
}

export function readStartupError(store: SyncStore | undefined): SavedCrash | undefined {
  if (!store) return undefined;
  return attempt(() => {
    const text = store.getSync(CRASH_KEY);
    if (!text || text.length > LONGEST_CRASH) return undefined;
    const { server, message, name, stack, release, dist } = JSON.parse(text);
    const whole = typeof message === "string" && typeof name === "string";
    if (!whole || server !== selectedServer(store)) return undefined;
    const error = Object.assign(new Error(message), { name });
    if (typeof stack === "string") error.stack = stack;
    const textOr = (value: unknown) => (typeof value === "string" ? value : undefined);
    return { error: sanitizedError(error), release: textOr(release), dist: textOr(dist) };
  });
}

/** Mostly there is no record, and the screen stands still while the storage is written. */
export function clearStartupError(store: SyncStore | undefined) {
  attempt(() => store?.getSync(CRASH_KEY) && store.setSync(CRASH_KEY, ""));
}

export interface LaunchErrorWindow {
  server: string;
  since: number;
  reportedThrough: number;
}

function readLaunchErrorWindow(store: SyncStore): LaunchErrorWindow | undefined {
  return attempt(() => {
    const text = store.getSync(WINDOW_KEY);
    if (!text || text.length > LONGEST_WINDOW) return undefined;
    const window = JSON.parse(text);
    const whole =
      typeof window.server === "string" &&
      Number.isFinite(window.since) &&
      Number.isFinite(window.reportedThrough);
    return whole ? window : undefined;
  });
}

export function startLaunchErrorWindow(
  store: SyncStore | undefined,
  apiBase?: string,
): LaunchErrorWindow | undefined {
  if (!store) return undefined;
  return attempt(() => {
    const server = apiBase ? new URL(apiBase).origin : selectedServer(store);
    const open = readLaunchErrorWindow(store);
    if (open?.server === server) return open;
    const window = { server, since: Date.now(), reportedThrough: 0 };
    store.setSync(WINDOW_KEY, JSON.stringify(window));
    return window;
  });
}

export function markLaunchErrorReported(
  timestamp: number,
  store: SyncStore | undefined,
  apiBase: string,
) {
  if (!store) return;
  attempt(() => {
    const window = readLaunchErrorWindow(store);
    if (window?.server !== new URL(apiBase).origin) return;
    const reportedThrough = Math.max(window.reportedThrough, timestamp);
    store.setSync(WINDOW_KEY, JSON.stringify({ ...window, reportedThrough }));
  });
}
