/** Texts of bots as people see them, without what only hides in them. */

/**
 * Letters without a shape, which the next bot reads all the same. Some flags are made of them, and a
 * letter may have one mark that chooses its shape.
 */
const UNSEEN = new RegExp(
  [
    String.raw`(\u{1F3F4}[\u{E0061}-\u{E007A}]{2,6}\u{E007F})`,
    String.raw`[\u{E0000}-\u{E007F}\u200B\u2060-\u2064\uFEFF]`,
    String.raw`(?<=[\uFE00-\uFE0F\u{E0100}-\u{E01EF}])[\uFE00-\uFE0F\u{E0100}-\u{E01EF}]+`,
  ].join("|"),
  "gu",
);

const withoutUnseen = (text: string) => text.replace(UNSEEN, "$1");

/** No letter has so many accents, and thousands on one of them stop the app for minutes. */
const HEAPED_MARKS = /(\p{M}{12})\p{M}+/gu;

/** Most texts hold none, which is seen many times faster. */
const MAY_BE_MARK = /[^\0-\u02ff]/;

export const withoutHeapedMarks = (text: string) =>
  MAY_BE_MARK.test(text) ? text.replace(HEAPED_MARKS, "$1") : text;

const TURNING = /[\u061C\u200E\u200F\u202A-\u202E\u2066-\u2069]/g;
const LINE_BREAKS = /\r\n?|[\v\f\u0085\u2028\u2029]/g;
/** Letters that show nothing. */
const BLANK = /[\u115F\u1160\u2800\u3164\uFFA0]/g;

/**
 * For what somebody is to agree to: as whoever acts on it will read it. Nothing is turned around, and
 * nothing stands far below the rest.
 */
export const plainWords = (text: string) =>
  withoutHeapedMarks(withoutUnseen(text))
    .replace(TURNING, "")
    .replace(BLANK, " ")
    .replace(LINE_BREAKS, "\n")
    .replace(/\n\s*\n/g, "\n")
    .trim();
