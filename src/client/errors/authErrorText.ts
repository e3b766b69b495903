/** What people read when signing in, or changing how they sign in, fails. */
import { t } from "@/i18n/translate";
import { MAX_PASSWORD_LENGTH, MIN_PASSWORD_LENGTH } from "@/shared/account/passwordRules";
import { isUnreachableStatus } from "@/shared/failures/failureKinds";
import { authErrorMessage, type CredentialIssue } from "@/shared/failures/userMessage";
import { currentApiBase } from "../server/apiBase";
import { displayApiHost } from "../server/serverAddress";

const codeOf = (failure: unknown) => (failure as { code?: unknown } | null | undefined)?.code;

export const credentialIssueText = (issue: CredentialIssue) =>
  issue === "email" ? t("Enter a valid email") : t("Enter a password");

type Reasons = Record<string, () => string>;

const SIGN_IN: Reasons = {
  INVALID_EMAIL_OR_PASSWORD: () => t("Wrong email or password"),
  INVALID_PASSWORD: () => t("Wrong password"),
  INVALID_EMAIL: () => credentialIssueText("email"),
  PASSWORD_TOO_SHORT: () =>
    t("Password must be {min} characters or more", { min: MIN_PASSWORD_LENGTH }),
  PASSWORD_TOO_LONG: () =>
    t("Password must be {max} characters or fewer", { max: MAX_PASSWORD_LENGTH }),
  PASSWORD_AUTH_DISABLED: () => t("Password sign-in is turned off on this server"),
  REAUTHENTICATION_REQUIRED: () => t("Sign in again"),
  EMAIL_VERIFICATION_REQUIRED: () => t("Email verification required"),
  EMAIL_NOT_VERIFIED: () => t("Email verification required"),
  EMAIL_DELETION_UNAVAILABLE: () => t("Could not continue"),
  INVALID_OTP: () => t("Invalid code"),
  INVALID_TOKEN: () => t("Invalid code"),
  OTP_EXPIRED: () => t("Request a new code"),
  TOO_MANY_ATTEMPTS: () => t("Request a new code"),
};

const SIGN_UP: Reasons = {
  USER_ALREADY_EXISTS: () => t("This email already has an account. Sign in instead."),
  USER_ALREADY_EXISTS_USE_ANOTHER_EMAIL: () =>
    t("This email already has an account. Sign in instead."),
  REGISTRATION_CLOSED: () => t("Registration is closed"),
  signup_disabled: () => t("Registration is closed"),
  EMAIL_NOT_ALLOWED: () => t("Email is not allowed to register"),
  INVITE_REQUIRED: () => t("Sign-up is by invitation for now"),
  // The check runs in a browser, on the service's own page.
  CHALLENGE_FAILED: () =>
    t("Create your account at {address}, then sign in here", {
      address: displayApiHost(currentApiBase()),
    }),
  SIGNUP_RATE_LIMITED: () => t("Too many sign-ups from this network. Try again later."),
  SIGNUP_BUSY: () => t("Sign-up is busy right now. Try again later or use an invitation."),
  SIGNUP_UNAVAILABLE: () => t("Sign-up is paused for now. Try again later."),
  TERMS_REQUIRED: () => t("Update the app to create an account"),
};

const unconfirmedThere = () => t("Confirm your email address at the other service first.");
const incomplete = () => t("The sign-in was not completed. Try again.");
const troubleThere = () => t("The server had a problem. Try again in a moment.");

const OTHER_SERVICES: Reasons = {
  SSO_UNAVAILABLE: () => t("SSO is temporarily unavailable. Try again."),
  account_not_linked: () => t("Sign in to your existing account to link SSO"),
  account_already_linked_to_different_user: () =>
    t("Somebody else on Tuvi already uses that account. Choose another one."),
  email_does_not_match: () =>
    t("The email addresses differ. Sign in there with the one of this account."),
  email_not_found: () => t("The other service did not share your email address. Allow that there."),
  unable_to_link_account: unconfirmedThere,
  email_not_verified: unconfirmedThere,
  access_denied: () => t("The other service did not let you in. Try again or choose another way."),
  state_mismatch: incomplete,
  state_not_found: incomplete,
  please_restart_the_process: incomplete,
  invalid_code: incomplete,
  no_code: incomplete,
  server_error: troubleThere,
  temporarily_unavailable: troubleThere,
  internal_server_error: troubleThere,
  unable_to_get_user_info: troubleThere,
  unable_to_create_user: troubleThere,
  unable_to_create_session: troubleThere,
};

/** The same reasons count whichever way somebody came. */
const REASONS = new Map(Object.entries({ ...SIGN_IN, ...SIGN_UP, ...OTHER_SERVICES }));

export function authErrorText(failure: unknown, fallback: string): string {
  const code = codeOf(failure);
  if (code === "INVALID_REDIRECT_URL") return fallback;
  const reason = REASONS.get(String(code));
  if (reason) return reason();
  return t(
    authErrorMessage(failure, {
      fallback,
      email: credentialIssueText("email"),
      password: credentialIssueText("password"),
    }),
  );
}

/** The status speaks only where the reply's body says nothing that can be shown. */
export function authResponseErrorText(
  status: number,
  body: unknown,
  invalidJson = false,
  fallback = t("Could not continue"),
): string {
  const otherwise = statusText(status, invalidJson) ?? fallback;
  return authErrorText(body, otherwise).trim() || otherwise;
}

function statusText(status: number, invalidJson: boolean): string | undefined {
  if (status === 429) return t("Too many attempts. Try again in a few minutes.");
  if (isUnreachableStatus(status)) return t("Could not reach the server");
  return status >= 500 || invalidJson
    ? t("The server had a problem. Try again in a moment.")
    : undefined;
}
