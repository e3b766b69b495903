/** The visible text of raw HTML in a table's cell, where Markdown leaves such tags as they are. */

/** A line break reads as a blank and an image as its description; anything else is null. */
export function droppedTableHtmlText(html: string): string | null {
  if (/^<br[\s/>]/i.test(html)) return " ";
  if (!/^<img[\s/>]/i.test(html)) return null;

  const attributes = html.slice("<img".length, tagEnd(html));
  for (const [, name, doubleQuoted, singleQuoted, bare] of attributes.matchAll(ATTRIBUTE)) {
    if (name?.toLowerCase() === "alt") {
      return decodeEntities(doubleQuoted ?? singleQuoted ?? bare ?? "");
    }
  }
  return null;
}

const ATTRIBUTE = /\s([^\s"'<>/=]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'=<>`]+)))?/g;

/** Where the first ">" stands that no quotes enclose. A tag that never ends has no attributes. */
function tagEnd(html: string): number {
  for (let at = 0; at < html.length; at++) {
    const char = html[at];
    if (char === ">") return at;
    if (char === '"' || char === "'") {
      at = html.indexOf(char, at + 1);
      if (at < 0) return 0;
    }
  }
  return 0;
}

const ENTITIES: Record<string, string> = {
  amp: "&",
  apos: "'",
  gt: ">",
  lt: "<",
  nbsp: "\u00a0",
  quot: '"',
};

function decodeEntities(text: string): string {
  return text.replace(
    /&(?:(amp|apos|gt|lt|nbsp|quot)|#(\d+)|#x([0-9a-f]+));/gi,
    (entity: string, name?: string, decimal?: string, hex?: string) => {
      if (name) return ENTITIES[name.toLowerCase()] ?? entity;
      const code = decimal ? Number(decimal) : Number.parseInt(hex ?? "", 16);
      return code >= 1 && code <= 0x10ffff ? String.fromCodePoint(code) : entity;
    },
  );
}
