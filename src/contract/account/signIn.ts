/** Which ways of signing in a server offers, and how an account is secured. Read before sign-in. */
import { z } from "zod";
import { text } from "../base/text";

const Name = text({ min: 1 });

const olderCapabilities = {
  passwordReset: z.boolean(),
  resetUrl: z.url().nullable(),
  emailCode: z.boolean().optional(),
  passkeyRpId: Name.nullable().optional(),
  nativePasskeys: z.object({ ios: z.boolean(), android: z.boolean() }).optional(),
  crispWebsiteId: Name.nullable().optional(),
  signup: z.object({ google: z.boolean(), apple: z.boolean() }).optional(),
};

export const authCapabilitiesSchema = z.object({
  sso: z
    .object({ name: Name, availability: z.enum(["available", "unavailable", "checking"]) })
    .nullable(),
  passwordAuth: z.boolean(),
  ...olderCapabilities,
});
export type AuthCapabilities = z.infer<typeof authCapabilitiesSchema>;

/** Older servers know passwords alone. */
export const legacyAuthCapabilitiesSchema = z
  .strictObject(olderCapabilities)
  .transform((known): AuthCapabilities => ({ ...known, passwordAuth: true, sso: null }));

export const accountSecuritySchema = z.object({
  hasPassword: z.boolean(),
  /** Absent counts as allowed. */
  passwordChangeEnabled: z.boolean().optional(),
  /** The last single sign-on is recent enough to confirm a sensitive action by itself. */
  freshOidcAuth: z.boolean(),
  ssoLinked: z.boolean(),
  emailDeletion: z.boolean(),
  sso: z.object({ name: Name }).nullable(),
});
export type AccountSecurity = z.infer<typeof accountSecuritySchema>;
