/** Cuts text to a length in UTF-16 units without leaving half a character at the end. */

const isHighSurrogate = (unit: number) => unit >= 0xd800 && unit <= 0xdbff;
const isLowSurrogate = (unit: number) => unit >= 0xdc00 && unit <= 0xdfff;

/** The place itself, or the one before it where a cut would split a surrogate pair. */
export function textBoundary(text: string, at: number): number {
  const splitsPair =
    isHighSurrogate(text.charCodeAt(at - 1)) && isLowSurrogate(text.charCodeAt(at));
  return splitsPair ? at - 1 : at;
}

/** The same for a place where a letter must keep its accents. */
export function letterBoundary(text: string, at: number): number {
  const isAccent = (place: number) => /^\p{M}/u.test(text.slice(place, place + 2));
  let boundary = textBoundary(text, at);
  while (boundary > 0 && isAccent(boundary)) boundary = textBoundary(text, boundary - 1);
  return boundary || textBoundary(text, at);
}

export function truncatePlainText(text: string, maxLength: number): string {
  return text.length <= maxLength ? text : text.slice(0, textBoundary(text, maxLength));
}

/** Where to cut a text that is to become about half as long. */
export function shortenedTextLength(text: string): number {
  return textBoundary(text, Math.floor(text.length / 2)) || (text.length > 2 ? 2 : 0);
}
