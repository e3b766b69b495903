/** Who may create an account on a server, and what a sign-up carries to it. */

/** The product's own terms. Set when the app is built. */
export const TERMS_URL = process.env.EXPO_PUBLIC_TERMS_URL ?? "https://example.com/terms/";

export const SIGNUP_MODES = ["allowlist", "valve", "open"] as const;
export type SignupMode = (typeof SIGNUP_MODES)[number];

/** The terms that a sign-up from this version of the app accepts. */
export const TERMS_VERSION = "2026-11-09";
export const TERMS_VERSION_HEADER = "x-tuvi-terms";
export const SIGNUP_INVITE_HEADER = "x-tuvi-invite";
export const SIGNUP_CHALLENGE_HEADER = "x-tuvi-challenge";

/** People who come through a messaging app get an address that no mail can reach. */
const MESSAGING_EMAIL_DOMAIN = "messaging.tuvi.invalid";

const listed = (text: string | undefined) =>
  (text ?? "")
    .split(",")
    .map((piece) => piece.trim())
    .filter(Boolean);

/** Entries are addresses, or a domain behind an "@". */
export function parseAllowlist(text: string | undefined): string[] {
  return listed(text?.toLowerCase());
}

export function emailAllowed(email: string, allowlist: readonly string[]): boolean {
  if (allowlist.length === 0) return true;
  const address = email.trim().toLowerCase();
  // The last "@" counts: a quoted name may hold another one, with an allowed domain behind it.
  const domain = address.slice(address.lastIndexOf("@"));
  return allowlist.includes(address) || (domain.startsWith("@") && allowlist.includes(domain));
}

export function isMessagingEmail(email: string): boolean {
  return email.trim().toLowerCase().endsWith(`@${MESSAGING_EMAIL_DOMAIN}`);
}

/** The account exists, but there is no session before its address is verified. */
export function signupRequiresEmailVerification(reply: unknown): boolean {
  return typeof reply === "object" && reply !== null && "token" in reply && reply.token === null;
}

export function signupsOpen(value: string | undefined): boolean {
  return value !== "false" && value !== "0";
}

interface SignupSettings {
  signupAllowlist?: string;
  signupMode?: string;
  /** Marks the hosted service, which lets nobody in by accident. */
  signupHosted?: unknown;
  signupsEnabled?: string;
  signupInviteTokens?: string;
}

interface SignupPolicy {
  enabled: boolean;
  mode: SignupMode;
  /** The settings decided the mode. */
  explicit: boolean;
  source: "env" | "default";
  allowlist: string[];
  inviteTokens: string[];
}

/** A misspelt mode closes sign-up, and so does an allowlist with nobody on it. */
export function signupPolicyFromEnv(settings: SignupSettings): SignupPolicy {
  const allowlist = parseAllowlist(settings.signupAllowlist);
  const hosted = Boolean(settings.signupHosted);
  const requested = settings.signupMode?.trim().toLowerCase();
  const known = SIGNUP_MODES.find((mode) => mode === requested);
  const mode = known ?? (hosted || allowlist.length > 0 ? "allowlist" : "open");
  const isUnderstood = !requested || known !== undefined;
  const letsSomebodyIn = mode !== "allowlist" || allowlist.length > 0;
  return {
    enabled: signupsOpen(settings.signupsEnabled) && isUnderstood && letsSomebodyIn,
    mode,
    explicit: known !== undefined || hosted,
    source: known ? "env" : "default",
    allowlist: mode === "open" ? [] : allowlist,
    inviteTokens: mode === "allowlist" ? [] : listed(settings.signupInviteTokens),
  };
}
