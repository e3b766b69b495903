/** What a parent fills in for a new child. */
import { ageBandFor, CHILD_MAX_AGE, CHILD_MIN_AGE } from "@/contract/kids/kidsValues";

/** The youngest first. */
export const birthYears = (thisYear: number): number[] =>
  Array.from(
    { length: CHILD_MAX_AGE - CHILD_MIN_AGE + 1 },
    (_, at) => thisYear - CHILD_MIN_AGE - 1 - at,
  ).filter((year) => ageBandFor(year, thisYear) !== null);

/** The new PIN is typed twice. Two equal entries in a row count, so a slip can be typed away. */
export interface NewPin {
  last?: string;
  repeated?: string;
}

export const isNewPinReady = ({ last, repeated }: NewPin) =>
  last !== undefined && last === repeated;

export function typedPin({ last }: NewPin, digits: string): NewPin {
  return last === undefined || last === digits
    ? { last: digits, ...(last === digits && { repeated: digits }) }
    : { last: digits, repeated: last };
}
