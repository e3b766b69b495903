/**
 * Finds addresses that are written out in running text: web links with their scheme, and e-mail.
 * A bare "notes.md" is no link. Reads the text once, whatever somebody has put into it.
 */

export interface FoundLink {
  index: number;
  lastIndex: number;
  text: string;
  url: string;
  schema: "http:" | "https:" | "mailto:";
}

const STARTS = /(?<![a-z0-9_])https?:\/\/|@/giu;

export function findLinks(text: string): FoundLink[] {
  const links: FoundLink[] = [];
  let read = 0;
  for (const { index, 0: start } of text.matchAll(STARTS)) {
    if (index < read) continue;
    const link = start === "@" ? emailAround(text, index, read) : linkAt(text, index, start);
    if (!link) continue;
    links.push(link);
    read = link.lastIndex;
  }
  return links;
}

/** The link that a text begins with. */
export function linkAtStart(text: string): FoundLink | undefined {
  const [start] = /^https?:\/\//i.exec(text) ?? [];
  return start === undefined ? undefined : linkAt(text, 0, start);
}

const HOST_START = /[\p{L}\p{N}[]/u;

function linkAt(text: string, index: number, start: string): FoundLink | undefined {
  const host = index + start.length;
  if (!HOST_START.test(characterAt(text, host))) return undefined;
  const lastIndex = endOfUrl(text, host);
  const url = text.slice(index, lastIndex);
  return { index, lastIndex, text: url, url, schema: /^https/i.test(start) ? "https:" : "http:" };
}

const characterAt = (text: string, at: number) => String.fromCodePoint(text.codePointAt(at) ?? 0);

/** An address also ends at the punctuation of languages that put no space behind it. */
const ENDS_URL =
  /[\s\p{Cc}<>"`|\u3001\u3002\u3008-\u3011\uFF01\uFF08\uFF09\uFF0C\uFF1A\uFF1B\uFF1F]/u;
const OPENING = "([{";
const CLOSING = ")]}";
/** At the end of an address, these characters belong to the sentence around it. */
const TRAILING = `.,;:!?'*_~${OPENING}`;

function endOfUrl(text: string, start: number): number {
  const open: number[] = [];
  let end = start;
  for (; end < text.length; end++) {
    const character = text.charAt(end);
    if (ENDS_URL.test(character)) break;
    if (OPENING.includes(character)) open.push(OPENING.indexOf(character));
    // A bracket that nothing in the address has opened stands around it.
    else if (CLOSING.includes(character) && open.pop() !== CLOSING.indexOf(character)) break;
  }
  while (end > start && TRAILING.includes(text.charAt(end - 1))) end--;
  return end;
}

const MAILBOX = /[\p{L}\p{N}][\p{L}\p{N}._%+-]*$/u;
const MAIL_HOST = /^(?:[\p{L}\p{N}](?:[\p{L}\p{N}-]{0,61}[\p{L}\p{N}])?\.){1,8}\p{L}{2,63}/u;
const LONGEST_MAILBOX = 64;
const LONGEST_HOST = 255;

function emailAround(text: string, at: number, read: number): FoundLink | undefined {
  const [mailbox] = MAILBOX.exec(text.slice(Math.max(read, at - LONGEST_MAILBOX), at)) ?? [];
  const [host] = MAIL_HOST.exec(text.slice(at + 1, at + 1 + LONGEST_HOST)) ?? [];
  if (!mailbox || !host) return undefined;
  const address = `${mailbox}@${host}`;
  const index = at - mailbox.length;
  const lastIndex = index + address.length;
  return { index, lastIndex, text: address, url: `mailto:${address}`, schema: "mailto:" };
}
