/**
 * Reads addresses the same way everywhere. The phone's own URL parser leaves foreign letters in
 * hosts as they are, so "аpple.com" with a Cyrillic "а" would look like the real one, and would be
 * another site than the browser opens. Here every host has its standard ASCII form.
 */
import MarkdownIt from "markdown-it";

/** Writes hosts in Punycode, which neither the phone nor JavaScript itself can do. */
const { normalizeLink } = new MarkdownIt("zero");

export function parseUrl(text: string): URL | undefined {
  let url: URL;
  try {
    url = new URL(text);
  } catch {
    return undefined;
  }
  if (isAscii(url.hostname)) return url;
  const host = asciiHost(url.hostname);
  if (host === undefined) return undefined;
  url.hostname = host;
  return url.hostname === host ? url : undefined;
}

/** The address if it leads to the web, however its scheme is written. */
export function parseWebUrl(text: string): URL | undefined {
  const url = parseUrl(text);
  return url && /^https?:$/.test(url.protocol) ? url : undefined;
}

const isAscii = (text: string) => !/[^\p{ASCII}]/u.test(text);

/** Characters that show nothing: two hosts with and without them would look alike. */
const INVISIBLE = /\p{Cf}|\u034F|[\uFE00-\uFE0F]/gu;
/** Some letters stand for several characters, such as "℀" for "a/c". None may end the host. */
const ENDS_HOST = /[\s\p{Cc}#%/:<>?@[\\\]^`{|}]/u;

/** Nothing when no browser would accept the host. */
export function asciiHost(host: string): string | undefined {
  if (isAscii(host)) return host.toLowerCase();
  const letters = host.replace(INVISIBLE, "").normalize("NFKC").toLowerCase().normalize("NFC");
  if (ENDS_HOST.test(letters)) return undefined;
  const ascii = normalizeLink(`https://${letters}`).slice("https://".length);
  return isAscii(ascii) && !ENDS_HOST.test(ascii) ? ascii : undefined;
}
