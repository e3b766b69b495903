/** What a server says about signing in, and about how an account is secured. Older ones say less. */
import type { AccountSecurity, AuthCapabilities } from "@/contract/account/signIn";
import { isFlag, isId, isText, oneOf, orAbsent, orNull, recordOf } from "@/shared/records/recordOf";

const isAddress = (value: unknown): value is string => isText(value) && URL.canParse(value);

const older = {
  passwordReset: isFlag,
  resetUrl: orNull(isAddress),
  emailCode: orAbsent(isFlag),
  passkeyRpId: orAbsent(orNull(isId)),
  nativePasskeys: orAbsent(recordOf({ ios: isFlag, android: isFlag })),
  crispWebsiteId: orAbsent(orNull(isId)),
  signup: orAbsent(recordOf({ google: isFlag, apple: isFlag })),
};

const isCapabilities = recordOf<AuthCapabilities>({
  ...older,
  sso: orNull(
    recordOf({ name: isId, availability: oneOf(["available", "unavailable", "checking"]) }),
  ),
  passwordAuth: isFlag,
});
const isOlderCapabilities = recordOf<Omit<AuthCapabilities, "sso" | "passwordAuth">>(older);

/** Older servers know passwords alone. One that says more is not guessed at. */
export function readCapabilities(body: unknown): AuthCapabilities | undefined {
  if (isCapabilities(body)) return body;
  if (!isOlderCapabilities(body)) return undefined;
  const saysMore = Object.keys(body).some((name) => !Object.hasOwn(older, name));
  return saysMore ? undefined : { ...body, passwordAuth: true, sso: null };
}

export const isAccountSecurity = recordOf<AccountSecurity>({
  hasPassword: isFlag,
  passwordChangeEnabled: orAbsent(isFlag),
  freshOidcAuth: isFlag,
  ssoLinked: isFlag,
  emailDeletion: isFlag,
  sso: orNull(recordOf({ name: isId })),
});

/** What is assumed of a server that can't say how an account is secured. */
export const legacyAccountSecurity: AccountSecurity = {
  hasPassword: true,
  passwordChangeEnabled: true,
  freshOidcAuth: false,
  ssoLinked: false,
  emailDeletion: false,
  sso: null,
};
