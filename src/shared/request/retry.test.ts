import { isRetryableError, parseRetryAfter, retryDelayMs } from "./retry";

test.each([
  [undefined, true],
  [302, true],
  [400, false],
  [401, false],
  [404, false],
  [404.5, true],
  [408, true],
  [429, true],
  [503, true],
])("a failure with status %s is worth another try: %s", (status, retryable) => {
  expect(isRetryableError({ status })).toBe(retryable);
});

const now = Date.UTC(2026, 0, 1, 12);
test.each([
  ["120", 120_000],
  [" 7 ", 7_000],
  ["400", 300_000],
  ["Thu, 01 Jan 2026 12:00:30 GMT", 30_000],
  ["Thu, 01 Jan 2026 11:00:00 GMT", 0],
  ["soon", undefined],
  ["", undefined],
  [null, undefined],
])("retry-after %j is a delay of %s", (header, delay) => {
  expect(parseRetryAfter(header, now)).toBe(delay);
});

test.each([
  [500, 1_000, 1_000],
  [10_000, 1_000, 10_000],
  [900_000, 1_000, 300_000],
  [-1, 1_000, 1_000],
  [undefined, 400_000, 400_000],
  [0, 400_000, 300_000],
])("asked to wait %s, with a base of %i, it waits %i", (retryAfterMs, base, delay) => {
  expect(retryDelayMs({ retryAfterMs }, base)).toBe(delay);
});
