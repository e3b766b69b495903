/**
 * The rows of a list of models, each with its place and height: a list of thousands can then be
 * scrolled to a row that has never been drawn.
 */
import type { ModelChoice } from "@/shared/models/modelChoices";
import { groupModelChoices, type ModelChoiceSection } from "@/shared/models/modelSearch";
import { typeScale } from "@/ui/tokens/tokens";

interface Placed {
  key: string;
  offset: number;
  height: number;
}

export interface HeadingRow extends Placed {
  kind: "heading";
  /** Empty for the gap above rows without a heading. */
  heading: string;
}

export interface ChoiceRow extends Placed {
  kind: "choice";
  choice: ModelChoice;
  title: string;
  titleLines: number;
  isConnect: boolean;
  isFirst: boolean;
  isLast: boolean;
}

export type PickerRow = HeadingRow | ChoiceRow;

interface Layout {
  /** Of the whole row. */
  width: number;
  fontScale: number;
}

export const ROW_PADDING = 14;
const HEADING_SPACE = 27;
const GAP = 20;
/** Paddings, and what may stand behind the title. */
const BESIDE_TITLE = 84;
const BESIDE_CONNECT_TITLE = 150;

export function pickerRows(
  choices: readonly ModelChoice[],
  connectChoices: readonly ModelChoice[],
  query: string,
  layout: Layout,
): PickerRow[] {
  const connect = groupModelChoices(connectChoices, query).flatMap(({ data }) => data);
  const sections: (ModelChoiceSection & { isConnect?: boolean })[] = [
    ...groupModelChoices(choices, query),
    ...(connect.length > 0 ? [{ key: "connect", data: connect, isConnect: true }] : []),
  ];
  const rows: PickerRow[] = [];
  let offset = 0;
  const add = (row: PickerRow) => {
    rows.push({ ...row, offset });
    offset += row.height;
  };
  const { caption, body } = typeScale;
  for (const { key, heading = "", data, isConnect = false } of sections) {
    const space = heading ? HEADING_SPACE + caption.lineHeight * layout.fontScale : GAP;
    add({ kind: "heading", key: `heading:${key}`, heading, offset, height: space });
    data.forEach((choice, at) => {
      const title = choice.title ?? choice.label;
      const titleLines = linesOf(title, layout, isConnect);
      const text = titleLines * body.lineHeight + (choice.detail ? caption.lineHeight : 0);
      add({
        kind: "choice",
        key: choice.key || "space-default",
        choice,
        title,
        titleLines,
        isConnect,
        isFirst: at === 0,
        isLast: at === data.length - 1,
        offset,
        height: 2 * ROW_PADDING + text * layout.fontScale,
      });
    });
  }
  return rows;
}

/** One line or two, and rather two: a name that is cut can't be told from its neighbours. */
function linesOf(title: string, { width, fontScale }: Layout, isConnect: boolean): 1 | 2 {
  const letter = typeScale.body.fontSize * fontScale;
  const room = width - (isConnect ? BESIDE_CONNECT_TITLE : BESIDE_TITLE);
  return widthOf(title) * letter > room ? 2 : 1;
}

/** In the size of its letters, and a little more than it will be. */
const widthOf = (title: string) =>
  0.56 * title.length +
  // Letters of Chinese, Japanese and Korean are as wide as they are high.
  0.44 * count(title, /[\u2e80-\uffff]/g) +
  0.14 * count(title, /[A-HJ-Zmw]/g) -
  0.23 * count(title, /[Ifijlrt1 .,:()-]/g);

const count = (text: string, letters: RegExp) => text.length - text.replace(letters, "").length;
