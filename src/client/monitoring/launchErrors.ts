/**
 * On diagnostic builds, tells the server of a launch that crashed so early that only the updater
 * noticed it. Each such error is told once, and only to the server that was selected then.
 */
import type { CrashClient } from "@/platform/crashReporting";
import { updates } from "@/platform/updates";
import { markLaunchErrorReported, type SyncStore, startLaunchErrorWindow } from "./startupRecords";

/** Every other build is spared the reading, which would hold up its start. */
export const openLaunchErrorWindow: typeof startLaunchErrorWindow = (store, apiBase) =>
  updates.channel === "diagnostic" ? startLaunchErrorWindow(store, apiBase) : undefined;

const LOOK_BACK_MS = 3_600_000;
const LONGEST_MESSAGE = 8_192;
const LONGEST_WAIT_MS = 2_000;

export async function reportLaunchError(
  client: CrashClient,
  store: SyncStore | undefined,
  apiBase: string,
  isStale: () => boolean,
): Promise<void> {
  const window = openLaunchErrorWindow(store, apiBase);
  if (!window) return;
  const deadline = Date.now() + LONGEST_WAIT_MS;
  const isLate = () => isStale() || Date.now() > deadline;
  try {
    const entries = await updates.logEntries(LOOK_BACK_MS);
    if (isLate()) return;
    const newest = entries
      .filter(
        ({ isScriptError, level, timestamp }) =>
          isScriptError &&
          (level === "error" || level === "fatal") &&
          timestamp >= window.since &&
          timestamp > window.reportedThrough,
      )
      .sort((a, b) => a.timestamp - b.timestamp)
      .at(-1);
    if (!newest) return;
    const error = new Error(newest.message.slice(0, LONGEST_MESSAGE));
    error.name = "LaunchError";
    client.capture(error, {
      level: "fatal",
      mechanism: { handled: false, type: "updates.error_recovery" },
      tags: {
        operation: "mobile.startup",
        surface: "mobile",
        "startup.previous_launch": "true",
      },
    });
    if ((await client.flush()) && !isLate()) {
      markLaunchErrorReported(newest.timestamp, store, apiBase);
    }
  } catch {}
}
