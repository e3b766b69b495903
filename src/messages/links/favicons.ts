/**
 * The icons of linked web sites. Many links to one site share one request, and a site without an
 * icon is not asked again.
 */
import { useContext, useEffect, useSyncExternalStore } from "react";
import { createListeners } from "@/shared/state/store";
import {
  type FaviconAnswer,
  LinkFaviconsContext,
  LinkFaviconsPausedContext,
} from "../markdown/contexts";
import { linkFaviconOrigin } from "./linkText";

const RETRY_MS = 10_000;
const ATTEMPTS = 3;
const FAILURE_MS = 300_000;

interface Site {
  /** Null when the site has none that can be shown. */
  icon?: string | null;
  /** How many links on the screen show it. */
  users: number;
  isLoading: boolean;
  failedAt?: number;
  retry?: ReturnType<typeof setTimeout>;
}

/** By server and origin: another server may know other icons. */
const sites = new Map<string, Site>();
const listeners = createListeners();

function siteOf(key: string): Site {
  const site = sites.get(key) ?? { users: 0, isLoading: false };
  sites.set(key, site);
  return site;
}

function setIcon(key: string, icon: string | null) {
  siteOf(key).icon = icon;
  listeners.tell();
}

function holdSite(key: string): () => void {
  const site = siteOf(key);
  site.users++;
  return () => {
    site.users--;
    if (site.users > 0 || !site.retry) return;
    clearTimeout(site.retry);
    site.retry = undefined;
    site.isLoading = false;
  };
}

function requestIcon(key: string, load: () => Promise<FaviconAnswer>) {
  const { icon, isLoading, failedAt } = siteOf(key);
  const hasFailed = failedAt !== undefined && Date.now() - failedAt < FAILURE_MS;
  if (icon === undefined && !isLoading && !hasFailed) attempt(key, load, 1);
}

async function attempt(key: string, load: () => Promise<FaviconAnswer>, count: number) {
  const site = siteOf(key);
  site.retry = undefined;
  site.isLoading = true;
  const answer = await load().catch(() => undefined);
  if (answer?.retry && site.users > 0 && count < ATTEMPTS) {
    site.retry = setTimeout(() => attempt(key, load, count + 1), RETRY_MS);
    return;
  }
  site.isLoading = false;
  if (answer && !answer.retry) setIcon(key, answer.icon);
  else if (!answer || site.users > 0) site.failedAt = Date.now();
}

export function useLinkFavicon(target: string) {
  const favicons = useContext(LinkFaviconsContext);
  const isPaused = useContext(LinkFaviconsPausedContext);
  const origin = linkFaviconOrigin(target);
  const key = JSON.stringify([favicons?.endpoint ?? "", origin]);
  const readIcon = () => (origin === undefined ? null : (sites.get(key)?.icon ?? null));
  const icon = useSyncExternalStore(listeners.add, readIcon, readIcon);

  useEffect(() => (origin === undefined ? undefined : holdSite(key)), [key, origin]);
  useEffect(() => {
    if (favicons && !isPaused && origin) requestIcon(key, () => favicons.load(origin));
  }, [favicons, isPaused, origin, key]);

  /** For images that are broken, or a single pixel. */
  const unusable = () => {
    if (origin !== undefined) setIcon(key, null);
  };
  return { icon, unusable };
}
