/** What people read when signing in, or changing how they sign in, fails. */
import { t } from "@/i18n/translate";
import { MAX_PASSWORD_LENGTH, MIN_PASSWORD_LENGTH } from "@/shared/account/passwordRules";
import { isUnreachableStatus } from "@/shared/failures/failureKinds";
import { authErrorMessage, type CredentialIssue } from "@/shared/failures/userMessage";

const codeOf = (failure: unknown) => (failure as { code?: unknown } | null | undefined)?.code;

export const credentialIssueText = (issue: CredentialIssue) =>
  issue === "email" ? t("Enter a valid email") : t("Enter a password");

export function authErrorText(failure: unknown, fallback: string): string {
  switch (codeOf(failure)) {
    case "INVALID_EMAIL_OR_PASSWORD":
      return t("Wrong email or password");
    case "INVALID_PASSWORD":
      return t("Wrong password");
    case "INVALID_EMAIL":
      return credentialIssueText("email");
    case "USER_ALREADY_EXISTS":
    case "USER_ALREADY_EXISTS_USE_ANOTHER_EMAIL":
      return t("This email already has an account. Sign in instead.");
    case "INVALID_REDIRECT_URL":
      return fallback;
    case "PASSWORD_TOO_SHORT":
      return t("Password must be {min} characters or more", { min: MIN_PASSWORD_LENGTH });
    case "SSO_UNAVAILABLE":
      return t("SSO is temporarily unavailable. Try again.");
    case "account_not_linked":
      return t("Sign in to your existing account to link SSO");
    case "REGISTRATION_CLOSED":
      return t("Registration is closed");
    case "EMAIL_NOT_ALLOWED":
      return t("Email is not allowed to register");
    case "EMAIL_VERIFICATION_REQUIRED":
    case "unable_to_link_account":
      return t("Email verification required");
    case "REAUTHENTICATION_REQUIRED":
      return t("Sign in again");
    case "PASSWORD_AUTH_DISABLED":
      return t("Password sign-in is turned off on this server");
    case "PASSWORD_TOO_LONG":
      return t("Password must be {max} characters or fewer", { max: MAX_PASSWORD_LENGTH });
    case "EMAIL_DELETION_UNAVAILABLE":
      return t("Could not continue");
    case "INVALID_OTP":
    case "INVALID_TOKEN":
      return t("Invalid code");
    case "OTP_EXPIRED":
    case "TOO_MANY_ATTEMPTS":
      return t("Request a new code");
    default:
      return t(
        authErrorMessage(failure, {
          fallback,
          email: credentialIssueText("email"),
          password: credentialIssueText("password"),
        }),
      );
  }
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
