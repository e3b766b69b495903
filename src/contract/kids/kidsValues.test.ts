/*
 * Tries both edges of each age band in 2026: born in 2019 gives 2026 - 2019 - 1 = 6, the youngest
 * accepted.
 */
import { ageBandFor } from "./kidsValues";

test.each([
  ["too young", 2020, null],
  ["6 for certain", 2019, "6-9"],
  ["9", 2016, "6-9"],
  ["10", 2015, "10-12"],
  ["12", 2013, "10-12"],
  ["13", 2012, "13-15"],
  ["15", 2010, "13-15"],
  ["16", 2009, "16-17"],
  ["17", 2008, "16-17"],
  ["grown up", 2007, null],
])("a child that is %s", (_, birthYear, band) => {
  expect(ageBandFor(birthYear, 2026)).toBe(band);
});
