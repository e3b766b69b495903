/**
 * Signing in through another service. The browser does it out of the app's sight, and comes back
 * with a link that holds the session.
 */
import { cookies } from "@/platform/cookies";
import { signInBrowser } from "@/platform/signInBrowser";
import { noteAnswered } from "../cache/changes";
import { fetchMobileJson } from "../rpc/fetchJson";
import { authHeaders } from "../server/requestContext";
import { beginAuthFlow, cannotContinue } from "./authFlow";
import { authUrl, JSON_BODY } from "./requests";
import { type SignUpOptions, signupHeaders } from "./signIn";
import {
  ACCOUNT_LINK,
  answerOf,
  awaited,
  bodyOf,
  renewAs,
  SIGN_IN_LINK,
  type SsoMode,
  type SsoProvider,
  sessionIn,
  sessionUser,
  signInWith,
} from "./ssoAnswer";

let isRunning = false;
export const isSigningInElsewhere = () => isRunning;

/** False when the user gave up, or is signing in there already. */
export async function continueWithSso(
  mode: SsoMode = "sign-in",
  provider: SsoProvider = "oidc",
  signup?: SignUpOptions,
): Promise<boolean> {
  if (isRunning) return false;
  isRunning = true;
  try {
    return await signInElsewhere(mode, provider, signup);
  } finally {
    isRunning = false;
  }
}

async function signInElsewhere(mode: SsoMode, provider: SsoProvider, signup?: SignUpOptions) {
  const flow = beginAuthFlow();
  const isNew = mode === "sign-in";
  const headers = isNew ? signup && signupHeaders(signup.invite) : await authHeaders();
  flow.check();
  const returning = mode === "reauthenticate" ? await sessionUser(headers) : undefined;
  flow.check();
  const callback = isNew ? SIGN_IN_LINK : ACCOUNT_LINK;
  const address = await authorizationAddress(mode, provider, callback, headers);
  await awaited.keep({ mode, provider, ...(returning && { userId: returning.id }) });
  flow.check();
  const link = await signInBrowser.open(address, callback).catch(() => {
    throw cannotContinue();
  });
  if (link === undefined) return false;
  await awaited.forget();
  const answer = answerOf(link, callback, provider);
  flow.check();
  if (mode === "link") {
    noteAnswered("auth");
    return true;
  }
  return returning
    ? renewAs(returning.id, answer, flow)
    : signInWith(await sessionIn(answer), flow);
}

/** The way to the other service leads over our server, which there leaves its cookie. */
async function authorizationAddress(
  mode: SsoMode,
  provider: SsoProvider,
  callback: string,
  headers?: Record<string, string>,
): Promise<string> {
  const path = mode === "link" ? "link-social" : "sign-in/social";
  const init = {
    method: "POST",
    headers: { ...JSON_BODY, "x-skip-oauth-proxy": "true", ...headers },
    body: JSON.stringify({
      provider,
      callbackURL: callback,
      errorCallbackURL: callback,
      disableRedirect: true,
      ...(mode === "reauthenticate" && { additionalData: { reauthenticate: true } }),
    }),
  };
  const reply = await fetchMobileJson(authUrl(path), init, null);
  const { url } = (bodyOf(reply) ?? {}) as { url?: unknown };
  if (typeof url !== "string" || !isAuthorizationAddress(url)) throw cannotContinue();
  const state = oauthStateIn(cookies.setBy(reply.response));
  const query = new URLSearchParams({ authorizationURL: url, ...(state && { oauthState: state }) });
  return `${authUrl("expo-authorization-proxy")}?${query}`;
}

export function isAuthorizationAddress(text: string): boolean {
  try {
    const { protocol, searchParams } = new URL(text);
    return protocol === "https:" && Boolean(searchParams.get("state"));
  } catch {
    return false;
  }
}

const OAUTH_STATE = /(?:^|,\s{0,8})(?:__Secure-)?better-auth\.oauth_state=([^;,]*)/;

const oauthStateIn = (setCookie: string) => decoded(OAUTH_STATE.exec(setCookie)?.[1] ?? "");

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return "";
  }
}
