import { createDoubleTapDetector } from "./doubleTap";

/** A press and its release: where, when, and how long and how far it went. */
const tap = (x: number, time: number, { held = 50, drift = 0 } = {}) => ({ x, time, held, drift });

test.each([
  ["two quick taps", [tap(0, 0), tap(0, 200)], true],
  ["300 ms between them", [tap(0, 0), tap(0, 350)], true],
  ["a little more", [tap(0, 0), tap(0, 351)], false],
  ["41 points between them", [tap(0, 0), tap(41, 200)], false],
  ["a press that is held", [tap(0, 0), tap(0, 200, { held: 260 })], false],
  ["a finger that slips", [tap(0, 0), tap(0, 200, { drift: 10.5 })], false],
  ["a third tap", [tap(0, 0), tap(0, 200), tap(0, 400)], false],
  ["a late tap, which begins anew", [tap(0, 0), tap(0, 500), tap(0, 700)], true],
])("%s", (_, taps, isDouble) => {
  const detector = createDoubleTapDetector();
  const ends = taps.map(({ x, time, held, drift }) => {
    detector.start({ x, y: 0, time });
    return detector.end({ x: x + drift, y: 0, time: time + held });
  });
  expect(ends.at(-1)).toBe(isDouble);
});

test("a scroll between two taps parts them", () => {
  const detector = createDoubleTapDetector();
  detector.start({ x: 0, y: 0, time: 0 });
  detector.end({ x: 0, y: 0, time: 50 });
  detector.start({ x: 0, y: 0, time: 100 });
  expect(detector.move({ x: 0, y: 9, time: 120 })).toBe(false);
  expect(detector.move({ x: 0, y: 11, time: 130 })).toBe(true);
  expect(detector.end({ x: 0, y: 0, time: 150 })).toBe(false);
});
