/*
 * Checks how answers from older, current and newer servers fall between the two capability
 * schemas.
 */
import { authCapabilitiesSchema, legacyAuthCapabilitiesSchema } from "./signIn";

const older = { passwordReset: true, resetUrl: "https://a.example/reset" };

test("an older server offers passwords and no single sign-on", () => {
  expect(authCapabilitiesSchema.safeParse(older).success).toBe(false);
  expect(legacyAuthCapabilitiesSchema.parse(older)).toEqual({
    ...older,
    passwordAuth: true,
    sso: null,
  });
});

// Having passwordAuth without sso is too little for the current schema and one member too many for
// the strict older one.
test("an answer that is neither old nor complete is not guessed at", () => {
  const partial = { ...older, passwordAuth: false };
  expect(authCapabilitiesSchema.safeParse(partial).success).toBe(false);
  expect(legacyAuthCapabilitiesSchema.safeParse(partial).success).toBe(false);
});

test("a newer server may say more than is known here", () => {
  const current = { ...older, passwordAuth: false, sso: null };
  // The unknown member is dropped from the result, not refused.
  expect(authCapabilitiesSchema.parse({ ...current, magic: true })).toEqual(current);
});
