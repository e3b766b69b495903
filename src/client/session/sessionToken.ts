/**
 * The one session token. It lives in the secure storage and goes with every request; while a change
 * is under way it reads as empty, so that no request leaves with a token that is going.
 */
import { secureStorage } from "@/platform/secureStorage";
import { stopLiveNotifications } from "../notifications/liveNotifications";
import { forgetLastBot } from "../preferences/lastBot";
import { clearStoredValue } from "../storedTexts";
import { invalidateSessionCaches } from "./sessionCaches";
import {
  completeSessionGeneration,
  currentSessionGeneration,
  moveSessionGeneration,
} from "./sessionGeneration";
import { enqueueSessionWrite } from "./tokenStorage";

const KEY = "tuvi.session_token";

/** The stored token is not to be used: it is being changed, or could not be removed. */
let pending = false;
/** A token that could not be stored. It serves for the rest of this run. */
let memoryToken: string | undefined;
/**
 * What the storage holds, read once for each session. A phone decrypts it anew each time, and keeps
 * every other native call waiting meanwhile, network events included.
 */
let storedToken: Promise<string> | undefined;

type TokenSnapshot = { ok: true; value: string } | { ok: false };

export async function snapshotSessionToken(): Promise<TokenSnapshot> {
  if (memoryToken !== undefined) return { ok: true, value: memoryToken };
  if (pending) return { ok: true, value: "" };
  const generation = currentSessionGeneration();
  try {
    storedToken ??= secureStorage.get(KEY).then((token) => token ?? "");
    const token = await storedToken;
    const moved = pending || generation !== currentSessionGeneration();
    return { ok: true, value: moved ? "" : token };
  } catch {
    storedToken = undefined;
    return { ok: false };
  }
}

export async function loadSessionToken(): Promise<string> {
  const token = await snapshotSessionToken();
  return token.ok ? token.value : "";
}

/** Leaves the stored token where it is and unused, until the next sign-in or start of the app. */
export function withholdSessionToken() {
  pending = true;
}

/** Changes that have begun and not yet ended, be it in a failure. */
const changes = new Set<Promise<void>>();

/** Notes a change before it begins: screens ask at once what it has made of their answers. */
async function noted<T>(change: () => Promise<T>): Promise<T> {
  let end = () => {};
  const ended = new Promise<void>((resolve) => {
    end = resolve;
  });
  changes.add(ended);
  try {
    return await change();
  } finally {
    changes.delete(ended);
    end();
  }
}

/** Ends once no change is under way. Until then, whoever asks the server has no session there. */
export async function sessionSettled(): Promise<void> {
  for (const change of changes) await change;
}

export const saveSessionToken = (token: string): Promise<void> => noted(() => storeToken(token));

async function storeToken(token: string): Promise<void> {
  const generation = beginChange();
  const invalidated = invalidateSessionCaches();
  await enqueueSessionWrite(() => secureStorage.set(KEY, token));
  await invalidated;
  settle(generation, undefined);
}

/** Whether nothing of the token is left on the device. */
export const clearSessionToken = (): Promise<boolean> => noted(clearToken);

async function clearToken(): Promise<boolean> {
  const generation = beginChange();
  const invalidated = invalidateSessionCaches();
  const clearing = enqueueSessionWrite(async () => {
    const cleared = await clearStoredValue(KEY);
    if (generation === currentSessionGeneration()) {
      pending = !cleared;
      memoryToken = undefined;
    }
    return cleared;
  });
  stopLiveNotifications(true).catch(() => {});
  const cleared = await clearing;
  await Promise.all([invalidated, forgetLastBot()]);
  completeSessionGeneration(generation);
  return cleared;
}

/** Puts a token back after a failed change of server. */
export const restoreSessionToken = (token: string): Promise<void> =>
  noted(() => restoreToken(token));

async function restoreToken(token: string): Promise<void> {
  const generation = moveSessionGeneration();
  const invalidated = invalidateSessionCaches();
  if (token) {
    await storeToken(token).catch(() => settle(generation + 1, token));
    return;
  }
  await invalidated;
  settle(generation, undefined);
}

/** False when the session has changed since `generation`: its newer token stays. */
export const replaceSessionTokenIfCurrent = (generation: number, token: string) =>
  noted(() => replaceToken(generation, token));

async function replaceToken(generation: number, token: string): Promise<boolean> {
  if (generation !== currentSessionGeneration()) return false;
  try {
    await storeToken(token);
    return true;
  } catch (error) {
    settle(generation + 1, token);
    throw error;
  }
}

function beginChange(): number {
  pending = true;
  memoryToken = undefined;
  storedToken = undefined;
  return moveSessionGeneration();
}

/** Ends a change, with a token in memory where the storage refused it. */
function settle(generation: number, token: string | undefined) {
  if (generation !== currentSessionGeneration()) return;
  pending = false;
  memoryToken = token;
  completeSessionGeneration(generation);
}
