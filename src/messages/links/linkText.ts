/** How links read: addresses without what nobody needs to see, and links in plain text. */
import type MarkdownIt from "markdown-it";
import { parseWebUrl } from "@/shared/links/parseUrl";
import { findLinks, linkAtStart } from "./findLinks";
import { sanitizeMarkdownUrl } from "./linkSafety";

/** Site icons exist for web addresses only. */
export function linkFaviconOrigin(target: string): string | undefined {
  return parseWebUrl(target)?.origin;
}

const LABEL_LENGTH = 40;
const SHORTEST_PATH = 12;

/** A link with words of its own keeps them. One that shows its address shows host and path. */
export function linkLabel(text: string, target: string): string {
  const url = parseWebUrl(target);
  const shown = bareAddress(text);
  const isAddress = shown === bareAddress(target) || shown === bareAddress(decoded(target));
  if (!url || !isAddress) return text;
  const host = url.host.replace(/^www\./i, "");
  const path = decoded(withoutTrailingSlashes(url.pathname)).replace(/[\p{Cc}\p{Cf}]/gu, "");
  return host + shortened(path, Math.max(LABEL_LENGTH - host.length, SHORTEST_PATH));
}

const bareAddress = (text: string) =>
  text
    .trim()
    .replace(/^https?:\/\//i, "")
    .replace(/\/$/, "")
    .toLowerCase();

function decoded(address: string): string {
  try {
    return decodeURI(address);
  } catch {
    return address;
  }
}

function withoutTrailingSlashes(path: string): string {
  let end = path.length;
  while (path[end - 1] === "/") end--;
  return path.slice(0, end);
}

function shortened(path: string, budget: number): string {
  if (path.length <= budget) return path;
  const splitsCharacter = /[\uD800-\uDBFF]/.test(path.charAt(budget - 2));
  return `${path.slice(0, budget - (splitsCharacter ? 2 : 1))}…`;
}

/** An address in three parts, so that its host can stand out. */
export function markdownLinkDisplayParts(address: string) {
  const url = parseWebUrl(address);
  if (!url) return undefined;
  const { href, host, username, password } = url;
  const user = username || password ? `${username}${password && `:${password}`}@` : "";
  const start = href.indexOf("//") + 2 + user.length;
  return { before: href.slice(0, start), host, after: href.slice(start + host.length) };
}

/** Links written out in Markdown. Replaces the parser's own search, which long texts can stall. */
export function linkifyExplicitUrls(parser: MarkdownIt): MarkdownIt {
  parser.set({ linkify: true });
  const hasLink = (text: string) => text.includes("://") || text.includes("@");
  return Object.assign(parser, {
    linkify: {
      pretest: hasLink,
      test: hasLink,
      match: findLinks,
      matchAtStart: linkAtStart,
    },
  });
}

export type LinkPart =
  { type: "text"; value: string } | { type: "link"; value: string; href: string };

export function plainTextLinkParts(text: string): LinkPart[] {
  const parts: LinkPart[] = [];
  let read = 0;
  for (const { index, lastIndex, text: value, url } of findLinks(text)) {
    const href = sanitizeMarkdownUrl(url);
    if (!href) continue;
    if (index > read) parts.push({ type: "text", value: text.slice(read, index) });
    parts.push({ type: "link", value, href });
    read = lastIndex;
  }
  if (read < text.length || !text) parts.push({ type: "text", value: text.slice(read) });
  return parts;
}
