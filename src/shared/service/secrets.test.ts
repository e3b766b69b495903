import { hasValidBearerToken, hasValidBearerTokenAny } from "./bearer";
import {
  EXAMPLE_SUPERVISOR_TOKEN_PLACEHOLDER,
  encryptionKeyWarning,
  parseWebhookSecrets,
  resolveAuthSecret,
  resolveContentEncryption,
  resolveScreenProxySecret,
  resolveSupervisorToken,
  resolveUpdaterToken,
} from "./secrets";

const live = { NODE_ENV: "production" };
const local = { NODE_ENV: "development" };
const LONG = "a".repeat(32);

test.each([
  ["no token in production", () => resolveSupervisorToken(live), "Set SANDBOX_SUPERVISOR_TOKEN"],
  [
    "no updater token, even in a local run",
    () => resolveUpdaterToken(local),
    "Set TUVI_UPDATER_TOKEN",
  ],
  [
    "an example value",
    () =>
      resolveSupervisorToken({
        ...live,
        SANDBOX_SUPERVISOR_TOKEN: EXAMPLE_SUPERVISOR_TOKEN_PLACEHOLDER,
      }),
    "Replace the SANDBOX_SUPERVISOR_TOKEN placeholder",
  ],
  [
    "one value for two, but for blanks",
    () =>
      resolveScreenProxySecret({ ...local, SCREEN_PROXY_SECRET: "x", BETTER_AUTH_SECRET: " x " }),
    "SCREEN_PROXY_SECRET must differ",
  ],
  [
    "a short token",
    () => resolveSupervisorToken({ ...live, SANDBOX_SUPERVISOR_TOKEN: LONG.slice(1) }),
    "SANDBOX_SUPERVISOR_TOKEN must be at least 32 characters",
  ],
  [
    "the development secret in production",
    () => resolveAuthSecret({ ...live, BETTER_AUTH_SECRET: resolveAuthSecret(local) }),
    "Set BETTER_AUTH_SECRET and ENCRYPTION_KEY",
  ],
  [
    "a switch that is not set to an exact 1",
    () => resolveAuthSecret({ TUVI_ALLOW_DEV_SECRETS: " 1" }),
    "Set BETTER_AUTH_SECRET and ENCRYPTION_KEY",
  ],
  [
    "an unclear choice",
    () => resolveContentEncryption({ CONTENT_ENCRYPTION: "yes" }),
    '"on" or "off"',
  ],
])("refuses %s", (_, resolve, message) => {
  expect(resolve).toThrow(message);
});

test("resolves what is set well", () => {
  expect(resolveSupervisorToken({ ...live, SANDBOX_SUPERVISOR_TOKEN: ` ${LONG} ` })).toBe(LONG);
  expect(resolveAuthSecret({ ...live, BETTER_AUTH_SECRET: " a " })).toBe(" a ");
  expect(
    [{ CONTENT_ENCRYPTION: " ON " }, { NODE_ENV: "test" }, { TUVI_ALLOW_DEV_SECRETS: "1" }].map(
      resolveContentEncryption,
    ),
  ).toEqual([true, true, false]);
  expect(encryptionKeyWarning({ ...live, ENCRYPTION_KEY: "short" })).toMatch(/^ENCRYPTION_KEY is/);
  expect(encryptionKeyWarning({ ...live, ENCRYPTION_KEY: LONG })).toBeUndefined();
  expect(parseWebhookSecrets(" a,,b ,")).toEqual(["a", "b"]);
});

test.each([
  ["BEARER token", true],
  ["Bearer  token", false],
  ["Basic token", false],
  ["Bearer tokem", false],
  [undefined, false],
])("the header %j carries the token: %s", (header, isValid) => {
  expect(hasValidBearerToken(header, "token")).toBe(isValid);
  expect(hasValidBearerTokenAny(header, ["other", "token", "third"])).toBe(isValid);
});

test("an empty token lets nobody in", () => {
  expect([undefined, "", "Bearer "].map((header) => hasValidBearerToken(header, ""))).toEqual([
    false,
    false,
    false,
  ]);
});
