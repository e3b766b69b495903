/** What a parent fills in for a new child. */
import { ageBandFor, CHILD_MAX_AGE, CHILD_MIN_AGE } from "@/contract/kids/kidsValues";

/** The youngest first. */
export const birthYears = (thisYear: number): number[] =>
  Array.from(
    { length: CHILD_MAX_AGE - CHILD_MIN_AGE + 1 },
    (_, at) => thisYear - CHILD_MIN_AGE - 1 - at,
  ).filter((year) => ageBandFor(year, thisYear) !== null);

/** A new PIN is typed twice: like the first time, or like the time before, so that a slip can be typed away. */
export interface NewPin {
  first?: string;
  before?: string;
  last?: string;
}

export const typedPin = ({ first, last }: NewPin, digits: string): NewPin => ({
  first: first ?? digits,
  ...(last !== undefined && { before: last }),
  last: digits,
});

export const isNewPinReady = ({ first, before, last }: NewPin) =>
  before !== undefined && (last === first || last === before);
