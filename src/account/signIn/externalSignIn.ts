/**
 * Signing in without typing a password: through another service, or with a passkey. None of it is
 * there yet, and the sign-in screen offers only what is named here.
 */
import type { AuthCapabilities } from "@/contract/account/signIn";

/** Gives true once a session is stored, and false when the user gave up. */
type SignInFlow = () => Promise<boolean>;

export interface ExternalSignIn {
  label: string;
  icon?: "key-outline";
  prominence: "primary" | "secondary" | "quiet";
  start: SignInFlow;
}

export const externalSignIns = (_capabilities: AuthCapabilities): ExternalSignIn[] => [];
