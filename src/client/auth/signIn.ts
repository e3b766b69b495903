/** Signing in and signing up. A session is kept only once the device has really stored it. */
import type { AuthCapabilities } from "@/contract/account/signIn";
import { t } from "@/i18n/translate";
import {
  SIGNUP_INVITE_HEADER,
  signupRequiresEmailVerification,
  TERMS_VERSION,
  TERMS_VERSION_HEADER,
} from "@/shared/account/signupPolicy";
import { authResponseErrorText } from "../errors/authErrorText";
import { sessionSaveErrorText } from "../errors/errorText";
import type { JsonReply } from "../rpc/fetchJson";
import { currentApiBase } from "../server/apiBase";
import { clearSpace } from "../server/spaceSelection";
import { tokenFromAuthResponse } from "../session/authReplyToken";
import { lockNewSession } from "../session/familyLock";
import { saveSessionToken } from "../session/sessionToken";
import { beginAttempt, cannotContinue } from "./authFlow";
import { getAnonymously, postAuth } from "./requests";
import { readCapabilities } from "./signInOptions";

export const signupHeaders = (invite?: string): Record<string, string> => ({
  [TERMS_VERSION_HEADER]: TERMS_VERSION,
  ...(invite && { [SIGNUP_INVITE_HEADER]: invite }),
});

interface SignInResult {
  verificationRequired: boolean;
}

/** Given for a sign-up, and absent for a sign-in. */
export interface SignUpOptions {
  invite?: string;
}

export function signIn(email: string, password: string): Promise<SignInResult> {
  return authenticate("sign-in/email", { email, password });
}

export function signUp(
  email: string,
  password: string,
  name: string,
  invite?: string,
): Promise<SignInResult> {
  return authenticate("sign-up/email", { email, password, name }, signupHeaders(invite), true);
}

export async function sendSignInCode(email: string, options?: SignUpOptions): Promise<void> {
  const headers = options && signupHeaders(options.invite);
  const path = "email-otp/send-verification-otp";
  const reply = await postAuth(path, { email, type: "sign-in" }, headers);
  if (!reply.response.ok) throw refusal(reply);
}

export async function signInWithCode(
  email: string,
  otp: string,
  name?: string,
  options?: SignUpOptions,
): Promise<void> {
  const headers = options && signupHeaders(options.invite);
  await authenticate("sign-in/email-otp", { email, otp, ...(name && { name }) }, headers);
}

async function authenticate(
  path: string,
  body: unknown,
  headers?: Record<string, string>,
  signingUp = false,
): Promise<SignInResult> {
  const apiBase = currentApiBase();
  const isNewest = beginAttempt();
  const reply = await postAuth(path, body, headers);
  if (!reply.response.ok || reply.invalidJson) throw refusal(reply);
  if (signingUp && signupRequiresEmailVerification(reply.body)) {
    return { verificationRequired: true };
  }
  const token = tokenFromAuthResponse(reply.response, reply.body);
  if (!token) {
    throw new Error(
      signingUp ? t("Sign-up did not return a session") : t("Sign-in did not return a session"),
    );
  }
  await keepSession(token, () => apiBase === currentApiBase() && isNewest());
  return { verificationRequired: false };
}

/**
 * The token belongs to the server that was asked and must never reach another one, nor take the
 * place of a later one. A new session starts without a space: the server names one.
 */
async function keepSession(token: string, isWanted: () => boolean): Promise<void> {
  const check = () => {
    if (!isWanted()) throw cannotContinue();
  };
  try {
    check();
    if (!(await clearSpace())) throw new Error();
    check();
    await lockNewSession(() => saveSessionToken(token));
  } catch (error) {
    throw new Error(sessionSaveErrorText(error));
  }
}

const refusal = ({ response, body, invalidJson }: JsonReply) =>
  new Error(authResponseErrorText(response.status, body, invalidJson));

/** What this server offers for signing in. */
export async function passwordResetCapabilities(): Promise<AuthCapabilities> {
  const { response, body } = await getAnonymously("capabilities");
  const capabilities = response.ok && readCapabilities(body);
  if (!capabilities) throw new Error(t("Could not load sign-in options"));
  return capabilities;
}

export async function requestPasswordReset(email: string, redirectTo: string): Promise<void> {
  const { response, body, invalidJson } = await postAuth("request-password-reset", {
    email,
    redirectTo,
  });
  if (response.ok) return;
  const fallback = t("Could not send reset email");
  throw new Error(authResponseErrorText(response.status, body, invalidJson, fallback));
}
