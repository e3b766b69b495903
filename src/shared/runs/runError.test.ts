/*
 * Feeds error texts through the classifier and through the text a user reads, and checks what
 * comes out. The first cases go through `classify`, which fixes language and time so that reset
 * dates give the same result on any day. Later ones wrap a text in a JSON record of failed
 * backups, or plant a key in it to see that it never comes out. The last test bounds the CPU time
 * that long repetitive texts may take.
 */
import {
  classifyRunError,
  isModelServiceFailure,
  normalizeRunError,
  userRunError,
} from "./runError";
import * as texts from "./runErrorTexts";

/**
 * January 10, 2026: the resets on March 1 lie ahead of it, and December 31, 2025 lies behind.
 */
const NOW = Date.UTC(2026, 0, 10);
/**
 * Passing undefined picks the default translator, which fills the placeholders and leaves the
 * English as it is.
 */
const classify = (text: string, ownConnection = false) =>
  classifyRunError(text, undefined, "en-US", NOW, { ownConnection });
/**
 * Builds a provider's answer as a status followed by a JSON body, such as `404
 * {"error":{"message":"x"}}`.
 */
const answer = (status: number, error: object) => `${status} ${JSON.stringify({ error })}`;

test.each<[string, string, object]>([
  ["a rate limit", answer(429, { message: "Rate limit reached" }), { kind: "rate", service: true }],
  [
    "a quota behind the same status",
    answer(429, { code: "insufficient_quota" }),
    { kind: "credit", recovery: "model" },
  ],
  [
    "a key's own limit",
    answer(402, { message: "daily limit", metadata: { limit_source: "key_limit" } }),
    { kind: "key", period: "daily", recovery: "connection" },
  ],
  [
    "a named reset",
    answer(402, { message: "Monthly limit. Resets at 2026-03-01" }),
    { period: "monthly", resetAt: Date.UTC(2026, 2, 1) },
  ],
  [
    "an output limit that the model lacks",
    answer(400, { param: "max_tokens", message: "x" }),
    { kind: "context", recovery: "model" },
  ],
  ["a long conversation", "prompt is too long: 300000 tokens", { kind: "context" }],
  [
    "a rejected key",
    answer(401, { message: "Incorrect API key provided" }),
    { kind: "auth", recovery: "connection" },
  ],
  ["a forbidden model", answer(403, { message: "Country not served" }), { kind: "access" }],
  ["a missing model", answer(404, { message: "No such thing" }), { kind: "model" }],
  ["a retired model", "The model gpt has been deprecated", { kind: "model" }],
  [
    "an unknown parameter, which is no missing model",
    "Unsupported model parameter: top_k",
    { summary: texts.PROVIDER_ERROR },
  ],
  ["an overloaded provider", answer(529, { message: "Overloaded" }), { service: true }],
  ["a provider that can't be reached", "connect ECONNREFUSED 127.0.0.1:11434", { service: true }],
  ["a lost connection", "socket hang up", { service: true }],
  ["an unusable answer", "Provider finish_reason: error", { kind: "output", recovery: "model" }],
  [
    "an answer wrapped twice",
    answer(500, { message: JSON.stringify({ error: { message: "x", param: "model" } }) }),
    { kind: "model" },
  ],
  ["nothing", "  ", { summary: texts.PROVIDER_ERROR }],
])("%s is recognised", (_, text, expected) => {
  expect(classify(text)).toMatchObject(expected);
});

test("a reset that has passed or doesn't exist is not announced", () => {
  // February 30 must be rejected rather than rolled over: Date.UTC would turn it into March 2,
  // which is still ahead of NOW.
  for (const day of ["2025-12-31", "2026-02-30"]) {
    expect(
      classify(answer(402, { message: `limit reached, resets on ${day}` })).resetAt,
    ).toBeUndefined();
  }
  const soon = classify(answer(402, { message: "Spending limit reached. Resets 2026-03-01" }));
  // No period is named in the text, so the plain spending sentence is used, and the date is added
  // behind it.
  expect(soon.summary).toBe("Your model provider reached its spending limit. Resets Mar 1.");
});

test.each([
  [texts.MISSING_MODEL_RUN_ERROR, { recovery: "connection" }],
  [texts.MODEL_IMAGE_INPUT_ERROR, { kind: "model", recovery: "model" }],
  [texts.MISSING_TOOL_FINAL_RESPONSE_ERROR, { kind: "output" }],
  ["Stopped. This stayed queued without starting.", {}],
])("the service's own text %s is kept", (text, more) => {
  // Details stay the full text even without a connection of the user's own, since known texts are
  // matched before the provider's words are replaced.
  expect(normalizeRunError(text)).toEqual({ summary: text, details: text, ...more });
});

test("a failure of the backups too tells of both", () => {
  const backup = (status: string) => ({ provider: "p", modelId: "m", reason: "down", status });
  // The error and the backups' statuses go in as one JSON string, the form in which a run with
  // backup models leaves its failure.
  const record = (error: string, ...statuses: string[]) =>
    JSON.stringify({ modelFallbackVersion: 1, primaryError: error, backups: statuses.map(backup) });
  const cut = classify(record(texts.MODEL_OUTPUT_CUT_ERROR, "skipped"));
  expect(cut.summary).toBe(
    `${texts.MODEL_OUTPUT_CUT_ERROR} No backup model was usable for this request.`,
  );
  // A reply cut at the output limit is the model's doing, so a skipped backup doesn't turn it into
  // a failure of the service.
  expect(cut.service).toBeUndefined();
  const own = classify(record("socket hang up", "failed", "skipped"), true);
  // With the user's own connection, the details list the first error and then one line for each
  // backup, whether it failed or was skipped.
  expect(own).toMatchObject({ details: "socket hang up\np m: down\np m: down", service: true });
  // A fallback record counts as a service failure unless the first error is of kind "context" or
  // "output", so even an unspecific text like "odd" does.
  expect(isModelServiceFailure(record("odd", "failed"))).toBe(true);
});

// The second complaint breaks off inside the key and has no closing quote, so the removal can't
// depend on finding one.
test.each([
  ["whole", 'Headers.append: "Bearer sk-secret"x" is an invalid header value.'],
  ["cut", 'TypeError: Headers.append: "Bearer sk-secr…'],
])("a key in a %s header complaint is neither stored nor shown", (_, complaint) => {
  const shown = classify(complaint, true);
  expect(shown).toMatchObject({ kind: "auth", recovery: "connection" });
  // The key stands in both the first error and a backup's reason, because the two are handled
  // separately.
  const fallback = JSON.stringify({
    modelFallbackVersion: 1,
    primaryError: complaint,
    backups: [{ provider: "p", modelId: "m", reason: complaint, status: "failed" }],
  });
  const all = [
    shown.details,
    userRunError(complaint),
    userRunError(fallback),
    classify(fallback, true).details,
  ];
  // Looking for the prefix alone also catches a key of which only a part is left.
  expect(all.join()).not.toContain("sk-");
});

/**
 * Sets the name on a plain Error, since userRunError tells model failures by name and not by
 * class.
 */
const named = (name: string, message: string) => Object.assign(new Error(message), { name });

// When nothing readable is left, the error's name decides which general text is given. A path
// loses its line number along with it, while a web address stays whole.
test.each([
  [
    "a database failure",
    new Error("Can't reach database server at db:5432"),
    texts.INTERNAL_SERVER_ERROR,
  ],
  ["only a stack", new Error("    at run (/srv/app/run.js:1:2)"), texts.INTERNAL_SERVER_ERROR],
  [
    "only a stack, from the model",
    named("ModelOutputError", "  at x (native)"),
    texts.PROVIDER_ERROR,
  ],
  ["a path", "Cannot read /srv/app/data/notes.json:12", "Cannot read [path]"],
  ["an address", "See https://example.com/a/b.html", "See https://example.com/a/b.html"],
])("of a failure with %s the user reads what is fit to read", (_, error, text) => {
  expect(userRunError(error)).toBe(text);
});

test("long hostile texts are read in no time", () => {
  const started = process.cpuUsage();
  // Each piece starts something that a pattern looks for but never completes it, which is where a
  // backtracking pattern would grow slow.
  for (const piece of ["model ", "daily ", "/a.b", "/a@", "reset ", "(at ", '"error":{']) {
    classifyRunError(piece.repeat(20_000));
    userRunError(piece.repeat(20_000));
  }
  // cpuUsage counts microseconds, so this allows two seconds of CPU time for the fourteen calls
  // together. Unlike elapsed time, it doesn't grow while the process waits.
  expect(process.cpuUsage(started).user / 1_000).toBeLessThan(2_000);
});
