/**
 * The icons of linked web sites. Many links to one site share one request, and a site without an
 * icon is not asked again.
 */
import { useContext, useEffect, useMemo, useSyncExternalStore } from "react";
import { parseWebUrl } from "@/shared/links/parseUrl";
import { hostSite } from "@/shared/links/sites";
import { createListeners } from "@/shared/state/store";
import {
  type FaviconAnswer,
  LinkFaviconsContext,
  LinkFaviconsPausedContext,
} from "../markdown/contexts";

const RETRY_MS = 10_000;
const ATTEMPTS = 3;
const FAILURE_MS = 300_000;
const MOST_AT_ONCE = 4;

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

let loading = 0;
const waiting: (() => void)[] = [];

/** A list of links may name hundreds of sites. */
async function inTurn<Answer>(load: () => Promise<Answer>): Promise<Answer> {
  if (loading >= MOST_AT_ONCE) await new Promise<void>((begin) => waiting.push(begin));
  loading += 1;
  try {
    return await load();
  } finally {
    loading -= 1;
    waiting.shift()?.();
  }
}

async function attempt(key: string, load: () => Promise<FaviconAnswer>, count: number) {
  const site = siteOf(key);
  site.retry = undefined;
  site.isLoading = true;
  const answer = await inTurn(load).catch(() => undefined);
  if (answer?.retry && site.users > 0 && count < ATTEMPTS) {
    site.retry = setTimeout(() => attempt(key, load, count + 1), RETRY_MS);
    return;
  }
  site.isLoading = false;
  if (answer && !answer.retry) setIcon(key, answer.icon);
  else if (!answer || site.users > 0) site.failedAt = Date.now();
}

/**
 * The hosts of a site share its icon. Whoever writes a link chooses what stands in front of the site's
 * name, and could tell there what a bot knows of the reader.
 */
function siteOrigin(target: string): string | undefined {
  const { protocol, hostname = "", port } = parseWebUrl(target) ?? {};
  const site = hostSite(hostname);
  return site && `${protocol}//${site}${port && `:${port}`}`;
}

export function useLinkFavicon(target: string) {
  const favicons = useContext(LinkFaviconsContext);
  const isPaused = useContext(LinkFaviconsPausedContext);
  const origin = useMemo(() => siteOrigin(target), [target]);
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
