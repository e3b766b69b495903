/** Lists the web addresses in a text once each, without the brackets and full stops around them. */
export function extractLinksFromText(text: string): string[] {
  const links = new Set<string>();
  const start = /https?:\/\/[^\s<>"'\]]/gi;
  for (let found = start.exec(text); found; found = start.exec(text)) {
    const end = linkEnd(text, found.index);
    links.add(withoutPunctuation(text.slice(found.index, end)));
    // A link that a bracket has ended may be followed by another one at once.
    start.lastIndex = end;
  }
  return [...links];
}

/** Brackets belong to a link as long as they are paired inside it. */
function linkEnd(text: string, start: number): number {
  const marks = /[\s<>"'()[\]]/g;
  marks.lastIndex = start;
  let round = 0;
  let square = 0;
  for (let mark = marks.exec(text); mark; mark = marks.exec(text)) {
    if (mark[0] === "(") round += 1;
    else if (mark[0] === "[") square += 1;
    else if (mark[0] === ")" && round > 0) round -= 1;
    else if (mark[0] === "]" && square > 0) square -= 1;
    else return mark.index;
  }
  return text.length;
}

function withoutPunctuation(link: string): string {
  let end = link.length;
  while (".,;:!?".includes(link.charAt(end - 1))) end -= 1;
  return link.slice(0, end);
}
