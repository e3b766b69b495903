/** What counts as a server's address: a scheme and a host, never a path. */
import { isPrivateNetworkHost } from "@/contract/base/networkAddress";
import { t } from "@/i18n/translate";
import { pageAddress } from "@/platform/pageAddress";

export const API_BASE_STORAGE_KEY = "tuvi.api_base";

/**
 * The hosted service, when the app is built for one. Otherwise the server that a browser has the app
 * from, and on a phone the one on this machine.
 */
const DEFAULT_API = process.env.EXPO_PUBLIC_SERVER_URL ?? "";
const LOCAL_API = "http://127.0.0.1:3100";

/** Tells which server a built app is for, to whoever searches its bundle. */
export const API_ORIGIN_MARKER = `tuvi-api-origin=${DEFAULT_API}>`;

export type AddressResult = { ok: true; url: string } | { ok: false; error: string };

const HAS_SCHEME = /^[a-z][a-z0-9+.-]*:\/\//i;

export function normalizeApiBase(text: string): AddressResult {
  const typed = text.trim();
  if (!typed) return { ok: false, error: t("Enter a server URL") };
  const url = parsed(HAS_SCHEME.test(typed) ? typed : `https://${typed}`);
  if (!url) return { ok: false, error: t("That doesn’t look like a URL") };
  if (url.protocol !== "http:" && url.protocol !== "https:") {
    return { ok: false, error: t("Use an http or https URL") };
  }
  if (!url.hostname) return { ok: false, error: t("That URL is missing a host") };
  if (url.protocol === "http:" && !isPrivateNetworkHost(url.hostname)) {
    return { ok: false, error: "Public servers need https://" };
  }
  return { ok: true, url: `${url.protocol}//${url.host}` };
}

/** The same address with http, where https was asked at a place that may do without. */
export function plainAddressAtHome(text: string): string | undefined {
  const address = normalizeApiBase(text);
  const url = address.ok ? parsed(address.url) : undefined;
  if (url?.protocol !== "https:" || !isPrivateNetworkHost(url.hostname)) return undefined;
  return `http://${url.host}`;
}

function parsed(address: string): URL | undefined {
  try {
    return new URL(address);
  } catch {
    return undefined;
  }
}

let builtIn: string | undefined;

export function defaultApiBase(): string {
  if (builtIn === undefined) {
    const hosted = normalizeApiBase(DEFAULT_API || pageAddress());
    builtIn = hosted.ok ? hosted.url : LOCAL_API;
  }
  return builtIn;
}

export const usesCustomApiBase = (url: string, base = defaultApiBase()) => url !== base;

export const displayApiHost = (url: string) => parsed(url)?.host ?? url;

export function apiBaseWarning(address: string): string | null {
  const url = parsed(address);
  if (url?.protocol !== "http:" || isPrivateNetworkHost(url.hostname)) return null;
  return t("Public servers need https://. HTTP only works on your local network.");
}
