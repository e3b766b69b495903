import type { AuthCapabilities } from "@/contract/account/signIn";
import { activateUiLocale } from "@/i18n/activeLocale";
import { externalSignIns } from "./externalSignIn";

beforeAll(() => void activateUiLocale("en"));

const everything: AuthCapabilities = {
  passwordAuth: true,
  passwordReset: true,
  resetUrl: null,
  sso: { name: "Acme", availability: "available" },
  signup: { google: true, apple: true },
};
const services = ["Continue with Acme", "Continue with Google", "Continue with Apple"];
const returning = { hasPasskeys: true, signup: undefined };

test.each([
  [
    "whoever returns, with a passkey first",
    everything,
    returning,
    ["Sign in with passkey", ...services],
  ],
  ["new people, who have no passkey yet", everything, { ...returning, signup: {} }, services],
  ["a device without passkeys", everything, { ...returning, hasPasskeys: false }, services],
  [
    "a server without passwords",
    { ...everything, passwordAuth: false },
    returning,
    services.slice(0, 1),
  ],
  [
    "a server that knows passwords alone",
    { ...everything, sso: null, signup: undefined },
    { ...returning, hasPasskeys: false },
    [],
  ],
])("%s", (_, capabilities, visitor, labels) => {
  expect(externalSignIns(capabilities, visitor).map(({ label }) => label)).toEqual(labels);
});
