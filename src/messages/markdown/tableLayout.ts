/**
 * The widths of a table's columns, estimated from their text: measuring it would take a second pass
 * and make the table jump. All lengths in points.
 */
import { typeScale } from "@/ui/tokens/tokens";
import { cellPlainText, type MarkdownNode } from "./nodes";

export const SHORTEST_COLUMN = 64;
const LONGEST_COLUMN = 220;
const CELL_PADDING = 16;
const HEADER_FACTOR = 1.08;
const SAFETY_FACTOR = 1.15;

/** The first that holds a character says how wide it is, in em. */
const GLYPHS: readonly [characters: RegExp, width: number][] = [
  [/[ \n\t]/, 0.33],
  [/[ilj.,'|:;!]/, 0.35],
  [/[mwMW@#%&]/, 0.95],
  [/[A-Z]/, 0.72],
  [/\d/, 0.62],
];
const OTHER_GLYPH = 0.6;

/** A growing table asks for each of its characters with every word. */
const known = new Map<string, number>();

function glyphEm(character: string): number {
  const em =
    known.get(character) ??
    GLYPHS.find(([characters]) => characters.test(character))?.[1] ??
    OTHER_GLYPH;
  known.set(character, em);
  return em;
}

function wantedWidth(cell: MarkdownNode): number {
  let em = 0;
  for (const character of cellPlainText(cell).trim()) em += glyphEm(character);
  const factor = SAFETY_FACTOR * (cell.type === "th" ? HEADER_FACTOR : 1);
  const width = Math.ceil(em * typeScale.caption.fontSize * factor + CELL_PADDING);
  return Math.min(LONGEST_COLUMN, Math.max(SHORTEST_COLUMN, width));
}

const tableRows = (table: MarkdownNode): readonly MarkdownNode[] =>
  table.children.flatMap((part) => (part.type === "tr" ? [part] : tableRows(part)));

export function contentColumnWidths(table: MarkdownNode, textScale = 1): number[] {
  const widths: number[] = [];
  for (const { children } of tableRows(table)) {
    for (const [column, cell] of children.entries()) {
      widths[column] = Math.max(widths[column] ?? SHORTEST_COLUMN, wantedWidth(cell));
    }
  }
  return widths.map((width) => Math.ceil(width * textScale));
}

export const sum = (widths: readonly number[]) => widths.reduce((all, width) => all + width, 0);

/** Shares out what is left of the visible width, so that a small table fills it. */
export function fittedWidths(widths: readonly number[], viewport: number): readonly number[] {
  const spare = viewport - sum(widths);
  if (widths.length === 0 || spare <= 0) return widths;
  const share = Math.floor(spare / widths.length);
  const rest = spare - share * widths.length;
  return widths.map((width, at) => width + share + (at === widths.length - 1 ? rest : 0));
}

export interface TableLayout {
  widths: readonly number[];
  /** 0 until it is measured. */
  viewportWidth: number;
  scrollX: number;
}

/** On which sides a table goes on beyond what is seen of it. */
export function openSides({ widths, viewportWidth, scrollX }: TableLayout) {
  const hidden = viewportWidth > 0 ? sum(widths) - viewportWidth : 0;
  return { left: hidden > 1 && scrollX > 1, right: hidden - scrollX > 1 };
}

const MOST_HIDDEN = 8;

export function isColumnInView({ widths, viewportWidth, scrollX }: TableLayout, column: number) {
  const width = widths[column] ?? 0;
  const left = sum(widths.slice(0, column));
  if (viewportWidth === 0) return width > 0 && left === 0;
  const right = Math.min(left + width, scrollX + viewportWidth);
  return width > 0 && right - Math.max(left, scrollX) > MOST_HIDDEN;
}

/** What changes about a table's looks when it is pushed sideways. */
export const sightOf = (layout: TableLayout) =>
  JSON.stringify([
    openSides(layout),
    layout.widths.map((_, column) => isColumnInView(layout, column)),
  ]);
