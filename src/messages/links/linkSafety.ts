/** What links and images in a bot's text may do: be pressed, be loaded, be opened without asking. */
import { parseUrl, parseWebUrl } from "@/shared/links/parseUrl";
import { urlSite } from "@/shared/links/sites";

const SCHEME = /^([a-z][a-z0-9+.-]*):/i;
const PRESSABLE = ["http", "https", "mailto", "tel"];
const LOADABLE = ["http", "https"];

/** Codes that a telephone obeys, such as passing all calls on to another number. */
const DIALS_CODE = /^tel:.*(?:[*#]|%2a|%23)/i;
const schemeOf = (target: string) => SCHEME.exec(target)?.[1]?.toLowerCase();

/** The target without white space around it, or nothing when it must not be pressed. */
export function sanitizeMarkdownUrl(target: string, allowRelative = false): string | undefined {
  const url = target.trim();
  const scheme = schemeOf(url);
  const isAllowed =
    scheme === undefined
      ? allowRelative && /^(?:\/|\.\.?\/|#)/.test(url)
      : PRESSABLE.includes(scheme) && !DIALS_CODE.test(url);
  return isAllowed ? url : undefined;
}

export function sanitizeMarkdownImageUrl(source: string): string | undefined {
  const url = sanitizeMarkdownUrl(source);
  return url && LOADABLE.includes(schemeOf(url) ?? "") ? url : undefined;
}

const LONGEST_INLINE_IMAGE = 1_048_576;
const INLINE_IMAGE = /^data:image\/(?:png|gif|jpe?g|webp);base64,[a-z0-9+/=]+$/i;

/** An image that the text itself carries. */
export function inlineMarkdownImageSrc(source: string): string | undefined {
  const image = source.trim();
  return image.length <= LONGEST_INLINE_IMAGE && INLINE_IMAGE.test(image) ? image : undefined;
}

export interface RemoteImage {
  href: string;
  host: string;
}

export function remoteMarkdownImage(source: string): RemoteImage | undefined {
  const href = sanitizeMarkdownImageUrl(source);
  const url = href && parseWebUrl(href);
  return url ? { href, host: url.host } : undefined;
}

/** Images that the reader has tapped. Loading one tells its host that somebody reads the message. */
const loadedImages = new Set<string>();

export const remoteImageLoaded = (url: string) => loadedImages.has(url);
export const markRemoteImageLoaded = (url: string) => void loadedImages.add(url);

export const remoteImageRenders = (url: string, loadsAlways: boolean, isLinkRejected: boolean) =>
  !isLinkRejected && (loadsAlways || remoteImageLoaded(url));

/**
 * Whether a target leads away from the app's own server. One with a scheme is read on its own: as
 * a relative address, "https:evil.example" would seem to belong to the server.
 */
export function markdownLinkRequiresConfirmation(
  target: string,
  appOrigin?: string | null,
): boolean {
  const text = target.trim();
  if (!SCHEME.test(text) && !text.startsWith("//")) return false;
  const url = parseWebUrl(text.startsWith("//") ? `https:${text}` : text);
  return url !== undefined && url.origin !== (appOrigin ? parseUrl(appOrigin)?.origin : undefined);
}

export function markdownLinkNeedsPrompt(
  target: string,
  appOrigin?: string | null,
  trustedSites: readonly string[] = [],
): boolean {
  if (!markdownLinkRequiresConfirmation(target, appOrigin)) return false;
  return [target, ...namedAddresses(target)].some((address) => {
    const site = urlSite(address);
    return site === undefined || !trustedSites.includes(site);
  });
}

const NAMED_ADDRESS = /(?:https?:|=(?=[/\\]{2}))[/\\]*([^/\\?#]*)/gi;

/** Many sites lead on to whatever address they are given. */
function namedAddresses(target: string): string[] {
  const [place = "", ...query] = target
    .trim()
    .replace(/^https?:/i, "")
    .split("?");
  return [place, ...query.join("?").split("&")].flatMap((part) =>
    [...unescaped(part).matchAll(NAMED_ADDRESS)].map(([, host]) => `https://${host}`),
  );
}

const DECODED_TIMES = 4;

/** As sites and browsers read it: any letter may be an escape, and escapes may be escaped. */
function unescaped(text: string): string {
  let read = text;
  for (let times = 0; times < DECODED_TIMES; times += 1) {
    read = read.replace(/%([0-7][\da-f])/gi, (_, code) =>
      String.fromCharCode(Number.parseInt(code, 16)),
    );
  }
  return read.replace(/[\t\n\r]/g, "");
}
