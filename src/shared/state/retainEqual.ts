/**
 * Keeps what is the same. A reload that brings equal data gives back the very objects that are
 * shown already, and a record that changed keeps its unchanged parts, so only changes are drawn.
 */
type Fields = Record<string, unknown>;

const isRecord = (value: unknown): value is Fields =>
  typeof value === "object" && value !== null && !Array.isArray(value) && !(value instanceof Map);

const idOf = (value: unknown): string | undefined =>
  isRecord(value) && typeof value.id === "string" ? value.id : undefined;

/** `next`, with every part that equals the previous value replaced by that previous part. */
export function retainEqual<T>(previous: unknown, next: T): T {
  if (Object.is(previous, next)) return next;
  if (Array.isArray(previous) && Array.isArray(next)) return retainList(previous, next) as T;
  if (previous instanceof Map && next instanceof Map) return retainMap(previous, next) as T;
  if (isRecord(previous) && isRecord(next)) return retainRecord(previous, next) as T;
  return next;
}

/** Entries with an id are compared with the one that had it before, wherever that stood. */
function retainList(previous: unknown[], next: unknown[]): unknown[] {
  let byId: Map<string | undefined, unknown> | undefined;
  const counterpart = (entry: unknown, at: number) => {
    const id = idOf(entry);
    if (id === undefined || idOf(previous[at]) === id) return previous[at];
    byId ??= new Map(previous.map((each) => [idOf(each), each]));
    return byId.get(id);
  };
  const retained = next.map((entry, at) =>
    entry === previous[at] ? entry : retainEqual(counterpart(entry, at), entry),
  );
  const same =
    retained.length === previous.length && retained.every((entry, at) => entry === previous[at]);
  return same ? previous : retained;
}

/** Copies nothing before it has to: a long inbox has thousands of fields, and mostly all are equal. */
function retainRecord(previous: Fields, next: Fields): Fields {
  const fields = Object.keys(next);
  let retained = next;
  let same = fields.length === Object.keys(previous).length;
  for (const field of fields) {
    const before = previous[field];
    const value = next[field];
    const kept = value === before ? value : retainEqual(before, value);
    if (kept !== value) {
      if (retained === next) retained = { ...next };
      retained[field] = kept;
    }
    same &&= Object.is(kept, before) && (kept !== undefined || Object.hasOwn(previous, field));
  }
  return same ? previous : retained;
}

function retainMap(previous: Map<unknown, unknown>, next: Map<unknown, unknown>) {
  const retained = new Map(
    [...next].map(([key, value]) => [key, retainEqual(previous.get(key), value)]),
  );
  // The order of its entries is part of what a map says.
  const before = [...previous.entries()].flat();
  const after = [...retained.entries()].flat();
  const same =
    before.length === after.length && before.every((each, at) => Object.is(each, after[at]));
  return same ? previous : retained;
}
