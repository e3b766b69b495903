/** Finds what was typed in texts, cuts out what stands around it, and readies it for a database. */
import { textBoundary, truncatePlainText } from "../text/textCut";

const normalized = (query: string) => query.trim().toLowerCase();

/** An empty query matches nothing. */
export function matchesSearchQuery(
  query: string,
  ...texts: readonly (string | null | undefined)[]
): boolean {
  const wanted = normalized(query);
  return wanted !== "" && texts.some((text) => text?.toLowerCase().includes(wanted));
}

const UNITS_BEFORE_MATCH = 40;

export function snippetAroundMatch(text: string, query: string, limit = 120): string {
  const wanted = normalized(query);
  const lower = text.toLowerCase();
  const found = wanted === "" ? -1 : lower.indexOf(wanted);
  if (found < 0) return truncatePlainText(text, limit);

  const match = lower.length === text.length ? found : placeBeforeLowering(text, found);
  const start = textBoundary(text, Math.max(0, match - UNITS_BEFORE_MATCH));
  const end = textBoundary(text, Math.min(text.length, start + limit));
  return `${start > 0 ? "…" : ""}${text.slice(start, end)}${end < text.length ? "…" : ""}`;
}

/** A few letters, such as "İ", are longer in lower case. */
function placeBeforeLowering(text: string, placeInLower: number): number {
  let place = 0;
  let lowered = 0;
  for (const letter of text) {
    lowered += letter.toLowerCase().length;
    if (lowered > placeInLower) break;
    place += letter.length;
  }
  return place;
}

/** For a LIKE pattern whose escape character is the backslash. */
export const escapeSearchWildcards = (text: string): string => text.replace(/[\\%_]/g, "\\$&");

/** The same for a text that is stored inside JSON. */
export const escapeJsonSearchWildcards = (text: string): string =>
  escapeSearchWildcards(JSON.stringify(text).slice(1, -1));
