/*
 * Checks which objects survive when equal or partly changed data arrives. Each case hands over
 * fresh data and tests identity with `toBe`, as equality alone would not show whether an old
 * object was kept.
 */
import { retainEqual } from "./retainEqual";

/**
 * A deep copy shares no object with its source, so an old object in the result must have been put
 * there by `retainEqual`.
 */
const copy = <T>(value: T): T => structuredClone(value);
const ada = { id: "ada", name: "Ada", tags: ["a"], unread: false };
const bob = { id: "bob", name: "Bob", tags: [], unread: false };

test("equal data gives back the very objects that were there", () => {
  // `NaN` differs from itself under `===`, so this holds because values are compared with
  // `Object.is`.
  const before = { bots: [ada, bob], count: Number.NaN, none: null };
  expect(retainEqual(before, copy(before))).toBe(before);
});

test("a changed entry is new, its neighbours and its unchanged parts are not", () => {
  const before = [ada, bob];
  const after = retainEqual(before, copy([{ ...ada, unread: true }, bob]));
  expect(after).toEqual([{ ...ada, unread: true }, bob]);
  expect(after[0]?.tags).toBe(ada.tags);
  expect(after[1]).toBe(bob);
});

test("an entry that moved is known by its id", () => {
  const after = retainEqual([ada, bob], copy([bob, ada]));
  expect(after[0]).toBe(bob);
  expect(after[1]).toBe(ada);
});

test("a map keeps its equal entries, and itself while it says the same in the same order", () => {
  const before = new Map(Object.entries({ ada, bob }));
  // The same entries in another order make a new map, though each entry is still the old object.
  expect(retainEqual(before, new Map(Object.entries(copy({ ada, bob }))))).toBe(before);
  const after = retainEqual(before, new Map(Object.entries(copy({ bob, ada }))));
  expect([...after.keys()]).toEqual(["bob", "ada"]);
  expect(after.get("ada")).toBe(ada);
});

// A field set to `undefined` differs from a missing one; `toStrictEqual` sees that difference
// where `toEqual` would not.
test.each([
  ["a field more", { a: 1 }, { a: 1, b: undefined }],
  ["a field less", { a: 1, b: undefined }, { a: 1 }],
  ["another field", { a: undefined }, { b: undefined }],
  ["a list for a record", { 0: "a" }, ["a"]],
  ["a shorter list", ["a", "b"], ["a"]],
  ["nothing for a record", { a: 1 }, null],
])("%s counts as a change", (_, before, after) => {
  expect(retainEqual(before, after)).not.toBe(before);
  expect(retainEqual(before, after)).toStrictEqual(after);
});
