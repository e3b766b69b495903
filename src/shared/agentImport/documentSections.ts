/** Takes an agent document apart, and leaves headings in code blocks where they are. */

export interface Section {
  /** As the document writes it. */
  heading: string;
  lines: string[];
}

export interface Topic {
  /** Nothing for what stands before the first heading. */
  heading?: string;
  lines: string[];
}

type SectionKind = "name" | "instructions" | "memory" | "skills";
export type DocumentSections = Partial<Record<SectionKind, Section>>;

const SECTION_HEADING = /^#\s+(name|instructions|memory|skills)\s*$/i;
const FENCE = /^ {0,3}(`{3,}|~{3,})/;
/** For trimmed lines. */
const OUTER_FENCE_OPENER = /^(`{3,}|~{3,})\s*[\w-]*$/;
const OUTER_FENCE_CLOSER = /^(`{3,}|~{3,})$/;

export function documentSections(text: string): DocumentSections {
  const lines = text.split(/\r\n?|\n/);
  const start = lines.findIndex((line) => SECTION_HEADING.test(line));
  if (start === -1) return {};

  const sections: DocumentSections = {};
  let current: Section | undefined;
  for (const { line, isFenced } of withFences(lines.slice(start, endOfDocument(lines, start)))) {
    const kind = isFenced ? undefined : sectionKind(line);
    if (kind) {
      current = sections[kind] ?? { heading: line.slice(1).trim(), lines: [] };
      sections[kind] = current;
    } else {
      current?.lines.push(line);
    }
  }
  return sections;
}

export function topicsOf(section: Section | undefined): Topic[] {
  const topics: Topic[] = [{ lines: [] }];
  for (const { line, isFenced } of withFences(section?.lines ?? [])) {
    const heading = isFenced ? undefined : topicHeading(line);
    if (heading) topics.push({ heading, lines: [] });
    else topics.at(-1)?.lines.push(line);
  }
  return topics;
}

/** An assistant answers with the document in a code block, and may add a remark behind it. */
function endOfDocument(lines: readonly string[], start: number): number {
  const above = lines.slice(0, start).findLast((line) => line.trim() !== "") ?? "";
  const opener = OUTER_FENCE_OPENER.exec(above.trim())?.[1];
  if (!opener) return lines.length;
  const end = lines.findLastIndex(
    (line, at) =>
      at > start && (OUTER_FENCE_CLOSER.exec(line.trim())?.[1] ?? "").startsWith(opener),
  );
  return end === -1 ? lines.length : end;
}

/** The lines of a fence count as fenced themselves. */
function withFences(lines: readonly string[]) {
  let open: string | undefined;
  return lines.map((line) => {
    const fence = FENCE.exec(line)?.[1];
    const isFenced = open !== undefined || fence !== undefined;
    if (open === undefined) open = fence;
    else if (fence?.startsWith(open)) open = undefined;
    return { line, isFenced };
  });
}

function sectionKind(line: string): SectionKind | undefined {
  return SECTION_HEADING.exec(line)?.[1]?.toLowerCase() as SectionKind | undefined;
}

/** Closing "#" marks don't belong to the title. */
function topicHeading(line: string): string | undefined {
  if (!/^##\s/.test(line)) return undefined;
  const title = line.slice(2).trim();
  let end = title.length;
  while (title[end - 1] === "#") end--;
  const isClosed = end < title.length && /\s/.test(title.charAt(end - 1));
  return isClosed ? title.slice(0, end).trimEnd() : title;
}
