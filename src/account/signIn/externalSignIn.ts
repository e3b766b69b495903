/** Signing in without typing a password: with a passkey, or through another service. */
import type { SignUpOptions } from "@/client/auth/signIn";
import { continueWithSso } from "@/client/auth/singleSignOn";
import type { SsoProvider } from "@/client/auth/ssoAnswer";
import type { AuthCapabilities } from "@/contract/account/signIn";
import { t } from "@/i18n/translate";
import { signInWithPasskey } from "../passkeys/ceremonies";

export interface ExternalSignIn {
  label: string;
  icon?: "key-outline";
  prominence: "primary" | "secondary" | "quiet";
  /** Gives true once a session is stored, and false when the user gave up. */
  start: () => Promise<boolean>;
}

interface Visitor {
  hasPasskeys: boolean;
  /** Given by whoever signs up. */
  signup: SignUpOptions | undefined;
}

/** The ways to sign in, in the order in which they are offered. */
export function externalSignIns(
  { passwordAuth, sso, signup: services }: AuthCapabilities,
  { hasPasskeys, signup }: Visitor,
): ExternalSignIn[] {
  const through = (
    name: string,
    provider: SsoProvider,
    prominence: ExternalSignIn["prominence"] = "secondary",
  ): ExternalSignIn => ({
    label: t("Continue with {name}", { name }),
    prominence,
    start: () => continueWithSso("sign-in", provider, signup),
  });
  // Without passwords the other service is the one way in.
  if (!passwordAuth) return sso ? [through(sso.name, "oidc", "primary")] : [];
  const passkey: ExternalSignIn = {
    label: t("Sign in with passkey"),
    icon: "key-outline",
    prominence: "secondary",
    start: signInWithPasskey,
  };
  return [
    ...(hasPasskeys && !signup ? [passkey] : []),
    ...(sso ? [through(sso.name, "oidc", "quiet")] : []),
    ...(services?.google ? [through("Google", "google")] : []),
    ...(services?.apple ? [through("Apple", "apple")] : []),
  ];
}
