/**
 * Request headers that the user adds for a server of their own, say for a gateway before it. They
 * go to that server alone: with them on a request, a redirect is a failure.
 */
import { parseServerHeaders } from "@/contract/base/customHeaders";
import { http } from "@/platform/http";
import { secureStorage } from "@/platform/secureStorage";

const KEY = "tuvi.server_headers";

export type HeaderSet = Record<string, string>;

let cached: { apiBase: string; headers: HeaderSet } | undefined;

export async function loadServerHeaders(apiBase: string): Promise<void> {
  const stored = await secureStorage.get(KEY).catch(() => null);
  cached = stored ? readRecord(stored, apiBase) : undefined;
}

function readRecord(stored: string, apiBase: string): typeof cached {
  try {
    const record = JSON.parse(stored);
    const headers = parseServerHeaders(record.headers);
    return headers && record.apiBase === apiBase ? { apiBase, headers } : undefined;
  } catch {
    return undefined;
  }
}

/** False when the headers are refused or can't be stored: the old ones then stay in force. */
export async function saveServerHeaders(apiBase: string, given: HeaderSet): Promise<boolean> {
  const headers = parseServerHeaders(given);
  if (!headers) return false;
  const empty = Object.keys(headers).length === 0;
  try {
    if (empty) await secureStorage.remove(KEY);
    else await secureStorage.set(KEY, JSON.stringify({ apiBase, headers }));
  } catch {
    return false;
  }
  cached = empty ? undefined : { apiBase, headers };
  return true;
}

export const serverHeaders = (apiBase: string): HeaderSet =>
  cached?.apiBase === apiBase ? cached.headers : {};

export function serverHeadersForUrl(url: string, apiBase: string): HeaderSet {
  try {
    return new URL(url).origin === new URL(apiBase).origin ? serverHeaders(apiBase) : {};
  } catch {
    return {};
  }
}

/** The way to the server for every request, with the headers that it wants. */
export function fetchServer(
  url: string,
  init: RequestInit,
  apiBase: string,
  fetch = http.fetch,
): Promise<Response> {
  const own = Object.entries(serverHeadersForUrl(url, apiBase));
  if (own.length === 0) return fetch(url, init);
  const headers = new Headers(init.headers);
  for (const [name, value] of own) headers.set(name, value);
  return fetch(url, { ...init, headers, redirect: "error" });
}
