/*
 * Puts inputs to the schemas of several account procedures and checks only whether they are
 * accepted; no procedure is called.
 */
import { aiConsent, notifications, support } from "./account";

const allowance = (keys: number) => ({ scope: "s", version: "v", keys: Array(keys).fill("k") });

test.each([
  ["the consent of nobody", aiConsent.status, undefined, true],
  ["an allowance for nobody", aiConsent.allow, allowance(0), false],
  ["an allowance for too many", aiConsent.allow, allowance(201), false],
  ["every consent withdrawn", aiConsent.revoke, { key: null }, true],
  ["a ticket about hardly anything", support.createTicket, { subject: " ab ", body: "Hi" }, false],
  ["a ticket of blanks", support.createTicket, { subject: "Help", body: "  " }, false],
  ["a push token with a blank", notifications.registerPush, { token: "1234 5678" }, false],
])("%s", (_, procedure, input, accepted) => {
  // A procedure without an input schema yields undefined here, which equals neither true nor
  // false, so its row would fail.
  expect(procedure["~orpc"].inputSchema?.safeParse(input).success).toBe(accepted);
});
