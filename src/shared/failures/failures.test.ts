import { isAbandonedRequest, isNetworkFailure, isServerUnreachable } from "./failureKinds";
import {
  authErrorMessage,
  credentialIssue,
  isTechnicalErrorMessage,
  userErrorMessage,
} from "./userMessage";

const failure = (fields: object, message = "") => Object.assign(new Error(message), fields);
const wrapped = (cause: unknown, times: number): Error =>
  times === 0 ? (cause as Error) : failure({ cause: wrapped(cause, times - 1) });

const offline = new Error(" Network request failed");
const circle = failure({});
circle.cause = circle;

test.each([
  ["a network failure", offline, { network: true, abandoned: false, unreachable: true }],
  ["one wrapped three times", wrapped(offline, 3), { network: true, unreachable: true }],
  ["one wrapped four times", wrapped(offline, 4), { network: false, unreachable: false }],
  ["a refused connection", failure({ code: "ECONNREFUSED" }), { network: true }],
  ["a deadline", failure({ name: "TimeoutError" }), { abandoned: true, unreachable: true }],
  ["an abort", failure({ name: "AbortError" }), { abandoned: true, unreachable: false }],
  ["a gateway's refusal", failure({ status: 503 }), { network: false, unreachable: true }],
  ["a record of one", { status: 503 }, { unreachable: false }],
  ["a text", "Network request failed", { network: false, unreachable: false }],
  ["a circle of causes", circle, { network: false, abandoned: false, unreachable: false }],
  ["nothing", undefined, { network: false, abandoned: false, unreachable: false }],
])("%s", (_, thrown, expected) => {
  expect({
    network: isNetworkFailure(thrown),
    abandoned: isAbandonedRequest(thrown),
    unreachable: isServerUnreachable(thrown),
  }).toMatchObject(expected);
});

test.each([
  "[body.email] Required",
  "[query]",
  "IllegalStateException",
  "TypeError: x",
  "crashed (at app.bundle:12)",
  "at render (index.bundle:1:2345)",
  "Main.kt:12",
  ' {"error":1}',
  "rpc threads/send failed (500)",
  "Status code 500",
  "read ECONNABORTED",
  "INTERNAL_SERVER_ERROR",
  "Reply of 512 bytes",
  "JSON Parse error",
  "Input validation failed",
  "Call to function 'ExpoSecureStore.setValue' has been rejected.\n→ Caused by: No space left",
  "ENOSPC: no space left on device, write",
  "SQLITE_BUSY: database is locked",
  'duplicate key value violates unique constraint "bots_name"',
  "Failed to execute 'atob' on 'Window': The string to be decoded is not correctly encoded.",
])("%j is not for people", (message) => {
  expect(isTechnicalErrorMessage(message)).toBe(true);
});

test.each([
  "Exception",
  "ERROR",
  "Bot not found",
  "Choose 1 of 3 (see below)",
  "Error reading the file",
  "Nobody [body",
])("%j can be shown", (message) => {
  expect(isTechnicalErrorMessage(message)).toBe(false);
});

test.each([
  ["a readable error", new Error(" Bot not found "), "Bot not found"],
  ["a readable text", "Network request failed", "Network request failed"],
  ["a record", { message: "Bot not found" }, "fallback"],
  ["blanks", new Error("  "), "fallback"],
  ["half an answer", new SyntaxError("Unterminated string in JSON at position 12"), "fallback"],
  ["an answer without its fields", new TypeError("Cannot destructure 'seq'"), "fallback"],
  ["an unreachable server", wrapped(offline, 1), "offline"],
])("what is shown of %s", (_, thrown, expected) => {
  expect(userErrorMessage(thrown, { offline: "offline", fallback: "fallback" })).toBe(expected);
});

const refusedFields = (message: string) => ({ code: "VALIDATION_ERROR", message });

test.each([
  ["both fields", refusedFields("[body.password] x; [body.email] y"), "email"],
  ["the password", refusedFields("[body.password] too short"), "password"],
  ["another field", refusedFields("[body.name] x"), "fallback"],
  ["a readable message", { message: "Slow down" }, "Slow down"],
  ["a bare text", "Slow down", "fallback"],
  ["nothing", null, "fallback"],
])("a sign-in refused for %s", (_, reply, expected) => {
  const texts = { fallback: "fallback", email: "email", password: "password" };
  expect(authErrorMessage(reply, texts)).toBe(expected);
});

test.each([
  [" ada@x.example ", "", "password"],
  [" ada@x.example ", undefined, undefined],
  ["ada@localhost", "secret", "email"],
  ["ada@x.", "secret", "email"],
  ["ada b@x.example", "secret", "email"],
])("typing %j with %j", (email, password, issue) => {
  expect(credentialIssue({ email, password })).toBe(issue);
});
