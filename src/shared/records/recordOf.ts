/**
 * Tells whether something from outside has the form of a record. The schemas of the contract say the
 * same, but creating them takes a phone too long. The types see to it that no field is left out.
 */
type Check<T> = (value: unknown) => value is T;
type Checks<T> = { [Name in keyof T]-?: Check<T[Name]> };
type Fields = Record<string, unknown>;

export const isRecord = (value: unknown): value is Fields =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** What of a list can be read at all, which mostly is the whole list. */
export function recordsOf(list: unknown, isReadable: Check<Fields> = isRecord): Fields[] {
  if (!Array.isArray(list)) return [];
  return list.every(isReadable) ? list : list.filter(isReadable);
}

/**
 * The record with only what can be read of a list in it. Nearly always that is the record itself: to
 * clear up after thousands of copies takes the phone's engine seconds.
 */
export function withRecords(record: Fields, name: string, isReadable?: Check<Fields>): Fields {
  const list = recordsOf(record[name], isReadable);
  return list === record[name] ? record : { ...record, [name]: list };
}

export const isText = (value: unknown): value is string => typeof value === "string";
export const isId = (value: unknown): value is string => isText(value) && value !== "";
export const countFrom =
  (least: number): Check<number> =>
  (value): value is number =>
    Number.isSafeInteger(value) && Number(value) >= least;
export const isFlag = (value: unknown): value is boolean => typeof value === "boolean";

export const textLike =
  (pattern: RegExp): Check<string> =>
  (value): value is string =>
    isText(value) && pattern.test(value);

export const oneOf =
  <const T>(allowed: readonly T[]): Check<T> =>
  (value): value is T =>
    allowed.some((each) => each === value);

export const orAbsent =
  <T>(check: Check<T>): Check<T | undefined> =>
  (value): value is T | undefined =>
    value === undefined || check(value);

export const orNull =
  <T>(check: Check<T>): Check<T | null> =>
  (value): value is T | null =>
    value === null || check(value);

export const listOf =
  <T>(check: Check<T>): Check<T[]> =>
  (value): value is T[] =>
    Array.isArray(value) && value.every(check);

export function recordOf<T extends object>(checks: Checks<T>): Check<T> {
  const fields = Object.entries<Check<unknown>>(checks);
  return (value): value is T =>
    isRecord(value) && fields.every(([name, isValid]) => isValid(value[name]));
}
