/**
 * Goes from one server to another. The old server's session and space are put aside first and come
 * back when a later step fails, so that a failed switch leaves everything as it was.
 */
import { t } from "@/i18n/translate";
import { http } from "@/platform/http";
import { secureStorage } from "@/platform/secureStorage";
import { cancelResponseBody, requestDeadline, withAbort } from "@/shared/request/abort";
import { readBoundedJsonResponse } from "@/shared/request/boundedRead";
import { resumeLiveNotifications } from "../notifications/liveNotifications";
import { currentSessionGeneration } from "../session/sessionGeneration";
import {
  clearSessionToken,
  restoreSessionToken,
  snapshotSessionToken,
  withholdSessionToken,
} from "../session/sessionToken";
import { currentApiBase, setCachedApiBase } from "./apiBase";
import {
  type AddressResult,
  API_BASE_STORAGE_KEY,
  defaultApiBase,
  normalizeApiBase,
} from "./serverAddress";
import {
  type HeaderSet,
  loadServerHeaders,
  saveServerHeaders,
  serverHeaders,
} from "./serverHeaders";
import {
  clearSpaceForEndpointChange,
  clearSpaceRollback,
  loadSelectedSpace,
  restoreSpace,
  saveSpaceRollback,
  snapshotSpace,
} from "./spaceSelection";

const API_PROBE_TIMEOUT_MS = 8_000;
const MAX_API_PROBE_RESPONSE_BYTES = 65_536;

/** Whether an address answers like one of our servers. */
export async function probeApiBase(
  text: string,
  fetch = http.fetch,
  headers: HeaderSet = {},
): Promise<AddressResult> {
  const address = normalizeApiBase(text);
  if (!address.ok) return address;
  const stranger = { ok: false, error: t("That URL did not look like a Tuvi server") } as const;
  const deadline = requestDeadline(API_PROBE_TIMEOUT_MS, "Request timed out");
  const { signal, dispose } = deadline;
  try {
    const request = fetch(`${address.url}/rpc/health`, {
      method: "POST",
      headers: { ...headers, "content-type": "application/json", origin: "tuvi://" },
      body: JSON.stringify({ json: {} }),
      signal,
      ...(Object.keys(headers).length > 0 && { redirect: "error" as const }),
    });
    const response = await withAbort(request, signal);
    if (!response.ok) {
      cancelResponseBody(response);
      return stranger;
    }
    const reply = await readBoundedJsonResponse(
      response,
      MAX_API_PROBE_RESPONSE_BYTES,
      deadline,
    ).catch((error: unknown) => {
      if (error instanceof SyntaxError) return {};
      throw error;
    });
    const { error, json } = (reply ?? {}) as { error?: unknown; json?: { ok?: unknown } };
    return !error && json?.ok === true ? address : stranger;
  } catch {
    return { ok: false, error: t("Could not reach that server") };
  } finally {
    dispose();
  }
}

let loading: Promise<string> | undefined;

/**
 * Reads the saved server at the start of the app, once: a second reading would undo what the user
 * has selected since. An address that can't be read leaves the default server, which must not be
 * given the token of the other one.
 */
export function loadApiBase(): Promise<string> {
  loading ??= readApiBase();
  return loading;
}

async function readApiBase(): Promise<string> {
  const stored = await secureStorage.get(API_BASE_STORAGE_KEY).catch(() => undefined);
  const saved = normalizeApiBase(stored ?? "");
  const isDefault = stored === null || stored === "";
  if (!saved.ok && !isDefault) withholdSessionToken();
  const base = saved.ok ? saved.url : defaultApiBase();
  await loadServerHeaders(base);
  setCachedApiBase(base);
  await loadSelectedSpace(base).catch(() => {});
  return currentApiBase();
}

interface Credentials {
  token: string;
  space: string;
}

/** Gives what it has cleared, so that it can come back. Nothing when it could not clear it all. */
async function clearCredentialsForEndpointChange(): Promise<Credentials | undefined> {
  const token = await snapshotSessionToken();
  const space = await snapshotSpace();
  if (!token.ok || !space.ok) return undefined;
  const parked = await (space.value ? saveSpaceRollback(space.value) : clearSpaceRollback());
  if (!parked) return undefined;
  const cleared = await clearSessionToken();
  const credentials = { token: token.value, space: space.value };
  if ((await clearSpaceForEndpointChange()) && cleared) return credentials;
  await restoreCredentials(credentials);
  return undefined;
}

async function restoreCredentials({ token, space }: Credentials) {
  if (token) await restoreSessionToken(token);
  if (space) await restoreSpace(space);
  if (token) await resumeLiveNotifications(currentApiBase(), token, space).catch(() => {});
}

const failed = (error: string): AddressResult => ({ ok: false, error });

/** Runs the steps of a switch. When one of them fails, the credentials come back. */
async function switchTo(url: string, steps: () => Promise<AddressResult>): Promise<AddressResult> {
  const moves = url !== currentApiBase();
  const credentials = moves ? await clearCredentialsForEndpointChange() : undefined;
  if (moves && !credentials) return failed(t("Could not clear the previous server session"));
  const session = currentSessionGeneration();
  const result = await steps();
  if (!result.ok) {
    if (credentials) await restoreCredentials(credentials);
    return result;
  }
  setCachedApiBase(url);
  // Somebody has signed in to the old server meanwhile. That token must not reach the new one.
  if (moves && session !== currentSessionGeneration()) await clearSessionToken();
  await clearSpaceRollback();
  return result;
}

export async function saveApiBase(text: string, headers: HeaderSet = {}): Promise<AddressResult> {
  const address = normalizeApiBase(text);
  if (!address.ok) return address;
  const { url } = address;
  if (url === defaultApiBase() && Object.keys(headers).length === 0) return resetApiBase();

  const old = currentApiBase();
  const oldHeaders = serverHeaders(old);
  return switchTo(url, async () => {
    const notSaved = failed(t("Could not save the server URL"));
    if (!(await saveServerHeaders(url, headers))) return notSaved;
    try {
      await secureStorage.set(API_BASE_STORAGE_KEY, url);
      return address;
    } catch {
      await saveServerHeaders(old, oldHeaders);
      return notSaved;
    }
  });
}

export async function resetApiBase(): Promise<AddressResult> {
  const old = currentApiBase();
  const url = defaultApiBase();
  return switchTo(url, async () => {
    const notCleared = failed(t("Could not clear the custom server URL"));
    try {
      await secureStorage.remove(API_BASE_STORAGE_KEY);
    } catch {
      if (url !== old) return notCleared;
    }
    if (await saveServerHeaders(url, {})) return { ok: true, url };
    await secureStorage.set(API_BASE_STORAGE_KEY, old).catch(() => {});
    return notCleared;
  });
}
