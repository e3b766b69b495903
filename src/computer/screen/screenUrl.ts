/**
 * Addresses of computers' screens. The server hands them out anew before they expire, and a page
 * that already shows a screen is not disturbed for that.
 */
import { isLocalhostOrLoopbackIp, isPrivateNetworkHost } from "@/contract/base/networkAddress";
import { abortableDelay } from "@/shared/request/abort";
import { isRetryableError } from "@/shared/request/retry";

/** For requests that start a computer or exchange it. */
export const COMPUTER_LIFECYCLE_TIMEOUT_MS = 120_000;
/** Right after a computer has started, its screen may take a moment. */
export const SCREEN_URL_OPEN_ATTEMPTS = 5;
export const SCREEN_URL_RETRY_DELAY_MS = 400;
/** After so long an address is asked for again, counted from `screenRenewReadAt`. */
export const SCREEN_URL_RENEW_MS = 3_000_000;

/** How long an address is good for, when it says until when. */
const LIFETIME_MS = 3_600_000;
/** So long before its end an open page moves to the new address. */
const LAST_MINUTES_MS = 900_000;

const PROXIED = "/novnc/session/";
/** The mode, the capability and the page's own path. */
const PROXIED_PAGE = /^\/novnc\/session\/(view|control)\/([^/]+)(\/.*)?$/;

function parsed(url: string): URL | undefined {
  try {
    return new URL(url);
  } catch {
    return undefined;
  }
}

export const isProxiedScreenPage = (url: string) =>
  parsed(url)?.pathname.startsWith(PROXIED) ?? false;

function screenCapabilityExpiresAt(url: string): number | undefined {
  const capability = PROXIED_PAGE.exec(parsed(url)?.pathname ?? "")?.[2];
  const expiry = Number(/^(\d+)\./.exec(capability ?? "")?.[1] ?? Number.NaN);
  return Number.isSafeInteger(expiry) ? expiry : undefined;
}

/** What an address shows, whatever capability it carries. */
export function screenStreamKey(address: string): string {
  const url = parsed(address);
  if (!url) return address;
  const { origin, pathname, searchParams } = url;
  const page = PROXIED_PAGE.exec(pathname);
  if (page) return `${origin}${PROXIED}${page[1]}${page[3] ?? ""}`;
  const viewOnly = searchParams.get("view_only");
  return origin + pathname + (viewOnly === null ? "" : `?view_only=${viewOnly}`);
}

/** The moment from which `SCREEN_URL_RENEW_MS` counts. */
export function screenRenewReadAt(url: string | null, fallback: number): number {
  const expiry = url === null ? undefined : screenCapabilityExpiresAt(url);
  return expiry === undefined ? fallback : expiry - LIFETIME_MS;
}

/** The newest address tells what time it is for the server. The device's own clock may be wrong. */
export function retainScreenSource(
  loaded: string,
  candidate: string,
  now = screenRenewReadAt(candidate, Date.now()),
): string {
  if (screenStreamKey(loaded) !== screenStreamKey(candidate)) return candidate;
  const [held, offered] = [screenCapabilityExpiresAt(loaded), screenCapabilityExpiresAt(candidate)];
  if (held === undefined || offered === undefined || offered <= held) return loaded;
  return held - now > LAST_MINUTES_MS ? loaded : candidate;
}

export function nextLoadedScreenUrl(
  loaded: string | null,
  candidate: string | null,
  shouldLoad: boolean,
  now?: number,
): string | null {
  if (!shouldLoad || candidate === null) return null;
  return loaded === null ? candidate : retainScreenSource(loaded, candidate, now);
}

export async function readScreenUrl(
  read: () => Promise<{ url: string | null }>,
  { attempts = 1, delayMs = SCREEN_URL_RETRY_DELAY_MS, sleep = abortableDelay } = {},
): Promise<string | null> {
  for (let attempt = 1; ; attempt += 1) {
    const isLast = attempt >= attempts;
    try {
      const { url } = await read();
      if (url) return url;
    } catch (failure) {
      if (isLast || !isRetryableError(failure)) throw failure;
    }
    if (isLast) return null;
    await sleep(delayMs);
  }
}

/**
 * The address as this device reaches it, or null. A server that names its own machine means the one
 * that answers the app, and a screen is never watched unencrypted beyond the local network.
 */
export function embeddableScreenUrl(screenUrl: string | null, apiBase: string): string | null {
  const url = parsed(screenUrl ?? "");
  const api = parsed(apiBase);
  if (!url || !api || !/^https?:$/.test(url.protocol)) return null;
  if (isLocalhostOrLoopbackIp(url.hostname) && !isLocalhostOrLoopbackIp(api.hostname)) {
    url.hostname = api.hostname;
  }
  return url.protocol === "https:" || isPrivateNetworkHost(url.hostname) ? url.href : null;
}
