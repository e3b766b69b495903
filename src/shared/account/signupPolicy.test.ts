/*
 * Pins down who may sign up: how an allowlist is read and matched, which policy the settings add
 * up to, and which reply means that an address must be verified first.
 */
import {
  emailAllowed,
  parseAllowlist,
  signupPolicyFromEnv,
  signupRequiresEmailVerification,
} from "./signupPolicy";

/**
 * Gives two entries, trimmed and in lower case; the empty piece between the commas is dropped.
 */
const allowlist = parseAllowlist(" @OK.example,, ada@other.example ");

test.each([
  ["an address of an allowed domain", " BOB@ok.example ", true],
  ["an allowed address", "Ada@other.example", true],
  ["another address there", "bob@other.example", false],
  ["a subdomain", "bob@mail.ok.example", false],
  ["an allowed domain in a quoted name", '"a@ok.example@"@evil.example', false],
])("%s", (_, email, allowed) => {
  expect(emailAllowed(email, allowlist)).toBe(allowed);
});

const open = { enabled: true, mode: "open", explicit: false, source: "default" };

// Only the fields named in a row are compared. In the hosted row the missing list makes the mode
// "allowlist", and that mode with an empty list closes sign-up and drops the invite token.
test.each([
  ["no settings", {}, { ...open, allowlist: [], inviteTokens: [] }],
  ["sign-ups switched off", { signupsEnabled: "0" }, { ...open, enabled: false }],
  ["a misspelt mode", { signupMode: "opne" }, { ...open, enabled: false }],
  [
    "a known mode",
    { signupMode: " Valve ", signupAllowlist: "@x.example", signupInviteTokens: " a, ,b" },
    { mode: "valve", source: "env", allowlist: ["@x.example"], inviteTokens: ["a", "b"] },
  ],
  [
    "the hosted service without a list",
    { signupHosted: "1", signupInviteTokens: "a" },
    { enabled: false, mode: "allowlist", explicit: true, source: "default", inviteTokens: [] },
  ],
  ["only a list", { signupAllowlist: "@x.example" }, { enabled: true, mode: "allowlist" }],
])("the policy of %s", (_, settings, policy) => {
  expect(signupPolicyFromEnv(settings)).toMatchObject(policy);
});

// Only a token that is present and null counts, not a missing one.
test.each([
  [{ token: null }, true],
  [{ token: "t" }, false],
  [{}, false],
  [null, false],
])("the sign-up reply %j asks for verification: %s", (reply, required) => {
  expect(signupRequiresEmailVerification(reply)).toBe(required);
});
