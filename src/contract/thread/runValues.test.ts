import { providerQuotaResetAt } from "./runValues";

const now = Date.UTC(2025, 0, 2);
const inHours = (hours: number) => now + hours * 3_600_000;

test.each([
  ["seconds since the epoch", `x-ratelimit-reset: ${inHours(2) / 1000}`, inHours(2)],
  ["milliseconds since the epoch", `X-RateLimit-Reset=${inHours(2)}`, inHours(2)],
  ["escaped JSON", String.raw`{\"x-ratelimit-reset\":\"${inHours(2)}\"}`, inHours(2)],
  ["a delay of hours", "retry-after: 7200", inHours(2)],
  ["a passing limit", "retry-after: 60", undefined],
  ["just under an hour", `x-ratelimit-reset: ${inHours(1) / 1000 - 1}`, undefined],
  ["a fraction", "retry-after: 7200.5", undefined],
  ["a delay beyond all dates", `retry-after: ${"9".repeat(20)}`, undefined],
  ["too many digits for a time", `x-ratelimit-reset: ${inHours(2)}0`, undefined],
  [
    "a reset in the past, whatever the delay",
    `x-ratelimit-reset: 1000000000 retry-after: 7200`,
    undefined,
  ],
  ["no header", "rate limited", undefined],
])("a quota's return is read from %s", (_, text, resetAt) => {
  expect(providerQuotaResetAt(text, now)).toBe(resetAt);
});
