import { sanitizeJsonValue, sanitizeUtf16ForJson } from "./jsonSafe";
import {
  containsSecret,
  createStreamingRedactor,
  redactSecrets,
  redactSecretsAfter,
} from "./redactSecrets";

const key = "-- BEGIN --\n0123456789abcdef\r\nshort\nfifteen-letters\nwith a space in it";

test.each([
  ["overlapping secrets share a marker", "xabcdx", ["abc", "bcd"], "x[redacted]x"],
  ["secrets that touch do not", "abab", ["ab"], "[redacted][redacted]"],
  ["a secret within a secret", "a abc", ["abc", "b"], "a [redacted]"],
  ["a long line of a key", "0123456789abcdef", [key], "[redacted]"],
  ["its other lines are ordinary", "short fifteen-letters", [key], "short fifteen-letters"],
  ["no secrets", "text", ["", undefined], "text"],
])("%s", (_, text, secrets, redacted) => {
  expect(redactSecrets(text, secrets)).toBe(redacted);
});

test("a text goes on within a secret, and never repeats what was said", () => {
  expect(redactSecretsAfter("abc se", "cret abc", ["secret", "abc"])).toBe("[redacted] [redacted]");
});

function nested(depth: number): unknown {
  let value: unknown = "clean";
  for (let level = 0; level < depth; level += 1) value = [value];
  return value;
}

test.each([
  ["a text", { a: ["xsecretx"] }, true],
  ["a member name", { secret: 1 }, true],
  ["a number", [{ a: 1234 }], true],
  ["what JSON leaves out", { a: undefined, toJSON: () => "clean", b: "secret" }, false],
  ["no JSON at all", undefined, false],
  ["what is too deep to be read", nested(20_000), true],
])("secrets are looked for in %s", (_, value, found) => {
  expect(containsSecret(value, ["secret", "23"])).toBe(found);
});

test.each([
  ["a secret in two pieces", ["say se", "cret now"], "say [redacted] now"],
  ["one that is followed by half of another", ["secretse", "cret"], "[redacted][redacted]"],
  ["one that only begins", ["a secre"], "a secre"],
  ["an emoji in two pieces", ["ab😀cdefgh".slice(0, 3), "\uDE00cdefgh"], "ab😀cdefgh"],
  ["half an emoji at the end", ["abcdefgh\uD83D"], "abcdefgh\uFFFD"],
])("a stream with %s", (_, chunks, text) => {
  const redactor = createStreamingRedactor(["secret"]);
  const shown = chunks.map((chunk) => redactor.push(chunk));
  expect(shown.join("") + redactor.finish()).toBe(text);
  const single = createStreamingRedactor(["secret"]);
  const units = chunks.join("").split("");
  expect(units.map((unit) => single.push(unit)).join("") + single.finish()).toBe(text);
});

test("a stream shows what can no longer be a secret, and forgets what it skips", () => {
  const redactor = createStreamingRedactor(["secret"]);
  expect(redactor.push("hello secr")).toBe("hello");
  redactor.skip();
  expect(redactor.push("et and more")).toBe(" and");
  expect(redactor.finish()).toBe(" more");
});

test("text is safe to store, whatever it was", () => {
  expect(sanitizeUtf16ForJson("a\0b\uD83D😀\uDE00")).toBe("a\uFFFDb\uFFFD😀\uFFFD");
  const value = JSON.parse('{"a\\ud800":[1,null,"\\u0000"],"a\\ud801":true,"__proto__":{"b":2}}');
  expect(JSON.stringify(sanitizeJsonValue(value))).toBe(
    '{"a\uFFFD":[1,null,"\uFFFD"],"a\uFFFD#2":true,"__proto__":{"b":2}}',
  );
});
