/*
 * Checks both passkey rules by table: when an offer is made, counted from sign-up to session, and
 * which hosts a passkey's domain covers.
 */
import { hostMatchesPasskeyRpId, shouldOfferPasskey } from "./passkeyRules";

const signedUp = "2026-03-05T12:00:00.000Z";
const facts = { userCreatedAt: signedUp, dismissed: false, passkeyCount: 0 };

// The window is half open: 59 minutes pass, exactly 60 don't. An empty time parses to NaN, which
// fails both comparisons.
test.each([
  ["within the first hour", { sessionCreatedAt: "2026-03-05T12:59:00.000Z" }, true],
  ["not after it", { sessionCreatedAt: "2026-03-05T13:00:00.000Z" }, false],
  ["not in a session before the account", { sessionCreatedAt: "2026-03-05T11:59:59.999Z" }, false],
  ["not without a time", { sessionCreatedAt: "" }, false],
  ["not after an answer", { sessionCreatedAt: signedUp, dismissed: true }, false],
  ["not beside another passkey", { sessionCreatedAt: signedUp, passkeyCount: 1 }, false],
])("a passkey is offered %s", (_, more, offered) => {
  expect(shouldOfferPasskey({ ...facts, ...more })).toBe(offered);
});

// The dot decides: nottuvi.test ends with tuvi.test, but not with .tuvi.test.
test.each([
  ["Tuvi.test", "tuvi.test", true],
  ["api.tuvi.test", "TUVI.test", true],
  ["nottuvi.test", "tuvi.test", false],
  ["tuvi.test", "", false],
])("%s and a passkey of %s", (host, domain, matches) => {
  expect(hostMatchesPasskeyRpId(host, domain)).toBe(matches);
});
