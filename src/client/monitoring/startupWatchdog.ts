/**
 * Notices a start that never ends. Only time in the foreground counts, and the one report names the
 * steps that are still under way. The user sees nothing of it.
 */
import { appState } from "@/platform/appState";
import { reportMobileError } from "./errorReporter";

const BUDGET_MS = 20_000;
const OPERATION = "mobile.startup";

const pendingSteps = new Set<string>();
let mounted = false;
let started = false;
let ended = false;
let budget = BUDGET_MS;
let countingSince: number | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;
let stopWatching = () => {};

export function startMobileStartupWatchdog() {
  if (started) return;
  started = true;
  stopWatching = appState.subscribe((state) => (state === "active" ? count() : pause()));
  if (appState.current() === "active") count();
}

export function markMobileStartupMounted() {
  mounted = true;
}

/** Takes an operation that has started already. */
export async function trackMobileStartup<T>(name: string, operation: Promise<T>): Promise<T> {
  pendingSteps.add(name);
  try {
    return await operation;
  } catch (error) {
    reportMobileError(error, OPERATION);
    throw error;
  } finally {
    pendingSteps.delete(name);
  }
}

export function completeMobileStartup() {
  ended = true;
  clearTimeout(timer);
  stopWatching();
}

function count() {
  if (ended || countingSince !== undefined) return;
  countingSince = Date.now();
  timer = setTimeout(report, budget);
}

function pause() {
  if (countingSince === undefined) return;
  budget = Math.max(0, budget - (Date.now() - countingSince));
  countingSince = undefined;
  clearTimeout(timer);
}

function report() {
  const steps = [...pendingSteps].sort().join(", ") || (mounted ? "render" : "router");
  completeMobileStartup();
  reportMobileError(new Error(`Mobile startup stalled: ${steps}`), OPERATION);
}
