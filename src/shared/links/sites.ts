/**
 * Which site an address belongs to. Whoever trusts a site trusts all of its hosts, and nobody
 * else's: "a.github.io" and "b.github.io" are two sites.
 */
import type { parse } from "tldts";
import { asciiHost, parseWebUrl } from "./parseUrl";

/** The list of public suffixes is large, and most chats never need it. */
const suffixes = (): { parse: typeof parse } => require("tldts");

export function urlSite(url: string): string | undefined {
  const address = parseWebUrl(url.trim());
  return address && hostSite(address.hostname);
}

/** An IP address, or a name that belongs to no list, is a site of its own. */
export function hostSite(host: string): string | undefined {
  const name = plainHost(host);
  if (!name) return undefined;
  const { isIp, domain } = suffixes().parse(name, {
    allowPrivateDomains: true,
    validateHostname: false,
  });
  return isIp ? name : (domain ?? name);
}

/** What somebody has registered, whatever they let others have below it. */
export function registrableDomain(host: string): string | undefined {
  const name = plainHost(host);
  if (!name) return undefined;
  const { domain, isIcann } = suffixes().parse(name, { validateHostname: false });
  return isIcann && domain ? domain : undefined;
}

const plainHost = (host: string) => asciiHost(host.trim())?.replace(/\.$/, "");

export function normalizedHttpUrl(url: string): string | undefined {
  return parseWebUrl(url.trim())?.href;
}

const URLS = /\bhttps?:\/\/[^\s<>"'`]+/gi;
/** What a name may be part of: an e-mail address, a file name, a longer name. */
const NAMES = /[\p{L}\p{N}\p{M}_@.-]+/gu;
const QUOTED_MAILBOX = /"[^"\r\n]*"@\S*/g;

/** The sites that a text mentions, with or without "https://". E-mail addresses don't count. */
export function sitesInText(text: string): Set<string> {
  const sites = new Set<string>();
  const rest = text.replace(URLS, (url) => {
    const site = urlSite(withoutPunctuation(url));
    if (site) sites.add(site);
    return " ";
  });
  for (const [name] of rest.replace(QUOTED_MAILBOX, " ").matchAll(NAMES)) {
    const site = name.includes("@") ? undefined : bareSite(name);
    if (site) sites.add(site);
  }
  return sites;
}

function withoutPunctuation(url: string): string {
  let end = url.length;
  while (end > 0 && ".,;:!?)]}".includes(url.charAt(end - 1))) end--;
  return url.slice(0, end);
}

const LABEL = /^[\p{L}\p{N}](?:[\p{L}\p{N}\p{M}-]{0,61}[\p{L}\p{N}\p{M}])?$/u;
const LAST_LABEL = /^\p{L}.+$/u;

function bareSite(name: string): string | undefined {
  const labels = name.split(".");
  const invalid = labels.findIndex((label) => !LABEL.test(label));
  const host = invalid < 0 ? labels : labels.slice(0, invalid);
  while (host.length > 0 && !LAST_LABEL.test(host.at(-1) ?? "")) host.pop();
  const ascii = host.length > 1 ? asciiHost(host.join(".")) : undefined;
  if (!ascii) return undefined;
  const { domain, isIcann, isPrivate } = suffixes().parse(ascii, { allowPrivateDomains: true });
  return domain && (isIcann || isPrivate) ? domain : undefined;
}
