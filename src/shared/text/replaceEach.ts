/**
 * What `text.replace(pattern, change)` does, for texts with very many matches. The native one first
 * collects all pieces in a list, and takes several times as long once that list has grown large.
 */
export function replaceEach(
  text: string,
  pattern: RegExp,
  change: (match: RegExpExecArray) => string,
): string {
  let out = "";
  let read = 0;
  for (const match of text.matchAll(pattern)) {
    out += text.slice(read, match.index) + change(match);
    read = match.index + match[0].length;
  }
  return read === 0 ? text : out + text.slice(read);
}
