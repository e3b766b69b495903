/**
 * Remembers, on a record whose names were replaced for display, what the server had called them.
 * Whatever outlives memory is put back to those names first: the words that stood in for them
 * belong to the language of the moment.
 */

type Fields = Record<string, unknown>;

interface ReplacedName {
  source: string | null;
  /** The entry counts only while the field still holds this. */
  displayed: string;
}

/**
 * An enumerable symbol: copying a record with `...` carries it along, while JSON and everything
 * that walks field names pass it by.
 */
const identitySourceNames = Symbol("identitySourceNames");

type Displayed = Fields & { [identitySourceNames]?: ReadonlyMap<string, ReplacedName> };

function replacedName(record: object, field: string): ReplacedName | undefined {
  const displayed = record as Displayed;
  const entry = displayed[identitySourceNames]?.get(field);
  return entry?.displayed === displayed[field] ? entry : undefined;
}

/** What the server sent in a field. */
export function identitySourceField(record: object, field: string): unknown {
  const entry = replacedName(record, field);
  return entry ? entry.source : (record as Fields)[field];
}

/** Notes on a displayed copy which of its names replace names of the record it was made from. */
export function preserveIdentitySource<T extends object>(
  input: object,
  displayed: T,
  fields: readonly string[] = Object.keys(displayed),
): T {
  if (input === displayed) return displayed;
  const replaced = new Map<string, ReplacedName>();
  for (const field of fields) {
    const entry = replacementOf(input as Fields, displayed as Fields, field);
    if (entry) replaced.set(field, entry);
  }
  if (replaced.size > 0) (displayed as Displayed)[identitySourceNames] = replaced;
  return displayed;
}

function replacementOf(input: Fields, shown: Fields, field: string): ReplacedName | undefined {
  const displayed = shown[field];
  const earlier = replacedName(input, field);
  if (earlier && earlier.displayed === displayed) return earlier;
  if (typeof displayed !== "string" || displayed === input[field]) return undefined;
  const source = Object.hasOwn(input, field) ? identitySourceField(input, field) : undefined;
  return typeof source === "string" || source === null ? { source, displayed } : undefined;
}

/** Puts every displayed name in a value, however deep, back to what the server sent. */
export function identitySource<T>(value: T): T {
  if (typeof value !== "object" || value === null) return value;
  if (Array.isArray(value)) return mapKeepingSame(value, identitySource) as T;
  const record = value as Displayed;
  let restored: Displayed | undefined;
  for (const field of Object.keys(record)) {
    const source = identitySource(identitySourceField(record, field));
    if (source === record[field]) continue;
    restored ??= withoutReplacedNames(record);
    restored[field] = source;
  }
  return (restored ?? value) as T;
}

function withoutReplacedNames(record: Displayed): Displayed {
  const copy = { ...record };
  delete copy[identitySourceNames];
  return copy;
}

/** Gives back the very same list when every element came back as itself. */
export function mapKeepingSame<T>(items: T[], change: (item: T) => T): T[] {
  let changed: T[] | undefined;
  items.forEach((item, at) => {
    const result = change(item);
    if (result === item) return;
    changed ??= [...items];
    changed[at] = result;
  });
  return changed ?? items;
}
