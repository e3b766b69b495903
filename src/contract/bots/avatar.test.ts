/*
 * Puts the same strings through the schema, which decides what is valid, and through the parser,
 * which returns a result for every string. Several rows are refused by the first and still read by
 * the second.
 */
import { parseBotAvatarValue, resolveBotAvatarSet } from "./avatar";
import { BotAvatarValueSchema } from "./avatarSchemas";

/**
 * The prefix counts towards the length, so picture(200_000) sits exactly on the limit.
 */
const picture = (length: number) => "data:image/png;base64,".padEnd(length, "A");
const shape = (color: string, shapeIndex: number) => ({ kind: "shape", color, shapeIndex });

// Shape numbers wrap at 8, so 10 becomes 2 and 0011 becomes 3. Twenty nines are no safe integer
// and fall back to 0, though the schema accepts them.
test.each([
  ["a short colour", "#abc", true, { kind: "color", color: "#abc" }],
  ["a long colour", "#A1B2C3", true, { kind: "color", color: "#A1B2C3" }],
  ["a colour of four digits", "#abcd", false, { kind: "other", raw: "#abcd" }],
  ["nothing", "", false, { kind: "other", raw: "" }],
  ["a shape beyond the eighth", "#1A2B3C::shape_10", true, shape("#1A2B3C", 2)],
  ["a shape without a number", "#1A2B3C::shape_", false, shape("#1A2B3C", 0)],
  ["a shape without a colour", "::shape_3", false, shape("#F97316", 3)],
  ["a shape with a colour's name", "red::shape_5", false, shape("red", 5)],
  ["two shapes", "#fff::shape_1::shape_7", false, shape("#fff", 1)],
  ["a number too large to be exact", `#fff::shape_${"9".repeat(20)}`, true, shape("#fff", 0)],
  ["leading zeros", "#fff::shape_0011", true, shape("#fff", 3)],
  ["a shape mark in capitals", "#fff::SHAPE_1", false, { kind: "other", raw: "#fff::SHAPE_1" }],
])("%s", (_, value, valid, parsed) => {
  expect(BotAvatarValueSchema.safeParse(value).success).toBe(valid);
  expect(parseBotAvatarValue(value)).toEqual(parsed);
});

// The start "data:image/" is enough for the parser; picture type, base64 alphabet and length
// matter to the schema alone.
test.each([
  ["the longest picture", picture(200_000), true],
  ["a longer one", picture(200_001), false],
  ["one with foreign characters", "data:image/png;base64,<svg>", false],
  ["a drawing that could run scripts", "data:image/svg+xml;base64,AAAA", false],
])("reads %s, and says whether it may be sent", (_, value, valid) => {
  expect(BotAvatarValueSchema.safeParse(value).success).toBe(valid);
  expect(parseBotAvatarValue(value)).toEqual({ kind: "image", imageUrl: value });
});

test("only the exact name of the mascot set selects it", () => {
  // map also passes an index and the array, which the one-parameter function ignores.
  expect(["tuvi", "Tuvi", "", undefined].map(resolveBotAvatarSet)).toEqual([
    "tuvi",
    "organic",
    "organic",
    "organic",
  ]);
});
