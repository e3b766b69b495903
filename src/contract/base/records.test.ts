/*
 * Checks which ids, dates and time zones the shared schemas accept, and how `text` counts, trims
 * and reports. Both tables and single cases go through `safeParse` or `parse`, so they see the
 * rules as callers do.
 */
import { z } from "zod";
import { Id, IsoDate, TimeZoneSchema } from "./records";
import { text } from "./text";

const accepts = (schema: z.ZodType, value: unknown) => schema.safeParse(value).success;

test.each([
  ["a lone blank names a record", Id, " ", true],
  ["an empty text names none", Id, "", false],
  ["UTC", IsoDate, "2025-01-02T03:04:05.678Z", true],
  ["an offset", IsoDate, "2025-01-02T03:04:05+02:00", true],
  ["a time without its zone", IsoDate, "2025-01-02T03:04:05", false],
  ["a bare date", IsoDate, "2025-01-02", false],
  ["a zone", TimeZoneSchema, "America/Sao_Paulo", true],
  ["a zone in lower case", TimeZoneSchema, "america/sao_paulo", true],
  ["an offset is no zone", TimeZoneSchema, "+03:00", false],
  ["nor is a bare one", TimeZoneSchema, "-05", false],
  ["a made-up region", TimeZoneSchema, "Mars/Olympus", false],
])("%s", (_, schema, value, accepted) => {
  expect(accepts(schema, value)).toBe(accepted);
});

test("text limits count as the service does, and leave later rules to speak", () => {
  // Each thumb is two UTF-16 units, so the text measures 4 against a limit of 3, though it has
  // only two code points.
  expect(accepts(text({ max: 3 }), "👍👍")).toBe(false);
  expect(text({ trim: true, min: 1, max: 2 }).parse(" ab ")).toBe("ab");

  const form = z.object({ name: text({ min: 1 }) }).refine(() => false, "Another rule");
  // The empty path belongs to the rule on the whole form, which still runs after `name` has
  // failed.
  expect(form.safeParse({ name: "" }).error?.issues.map((issue) => issue.path)).toEqual([
    ["name"],
    [],
  ]);
});
