/**
 * Signing in through another service. The browser does it out of the app's sight, and comes back
 * with a link that holds the session.
 */
import { t } from "@/i18n/translate";
import { cookies } from "@/platform/cookies";
import { signInBrowser } from "@/platform/signInBrowser";
import { isFlag, isId } from "@/shared/records/recordOf";
import { createStore } from "@/shared/state/store";
import { noteAnswered } from "../cache/changes";
import { authErrorText, authResponseErrorText } from "../errors/authErrorText";
import { createReturnNote } from "../returnNote";
import { fetchMobileJson, type JsonReply } from "../rpc/fetchJson";
import { authHeaders } from "../server/requestContext";
import { tokenFromAuthResponse } from "../session/authReplyToken";
import { loadSessionToken } from "../session/sessionToken";
import { beginAuthFlow, cannotContinue } from "./authFlow";
import { authUrl, JSON_BODY, ORIGIN } from "./requests";
import { type SignUpOptions, signupHeaders } from "./signIn";

export type SsoMode = "sign-in" | "link" | "reauthenticate";
/** "oidc" is the one that the server itself has chosen. */
export type SsoProvider = "oidc" | "google" | "apple";

const SIGN_IN_LINK = "tuvi://sign-in";
const ACCOUNT_LINK = "tuvi://account";

let isRunning = false;
export const isSigningInElsewhere = () => isRunning;

/** False when the user gave up, or is at it already. */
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
  if (isNew) await awaited.keep(true);
  flow.check();
  const link = await signInBrowser.open(address, callback).catch(() => {
    throw cannotContinue();
  });
  if (link === undefined) return false;
  if (isNew) await awaited.forget();
  const answer = answerOf(link, callback);
  flow.check();
  if (mode === "link") {
    noteAnswered("auth");
    return true;
  }

  const { token, user } = await sessionIn(answer);
  if (returning && user.id !== returning.id) throw cannotContinue();
  flow.check();
  return flow.keepSession(token, { leaveSpace: isNew });
}

/** Outlives the app, which Android may end while the browser is open. */
const awaited = createReturnNote("tuvi.awaited_sign_in", isFlag);

/** A link back for which no flow waits any more: the user had come back without it, or the app has ended. */
export const lateSignInLink = createStore<string | undefined>(undefined);

export async function receiveSignInLink(link: string): Promise<void> {
  const isLate = link.startsWith(SIGN_IN_LINK) && !isRunning;
  if (isLate && !(await loadSessionToken())) lateSignInLink.set(link);
}

/** Any page can make such a link, so `isWanted` has to ask whether to sign in as this user. */
export async function finishLateSignIn(
  isWanted: (email: string) => Promise<boolean>,
): Promise<boolean> {
  const link = lateSignInLink.get();
  lateSignInLink.set(undefined);
  if (!link || !(await awaited.read())) return false;
  const flow = beginAuthFlow();
  const { token, user } = await sessionIn(answerOf(link, SIGN_IN_LINK));
  flow.check();
  if (!(await isWanted(user.email))) return false;
  flow.check();
  await awaited.forget();
  return flow.keepSession(token, { leaveSpace: true });
}

async function sessionIn(answer: URLSearchParams) {
  const token = tokenIn(answer.get("cookie"));
  if (!token) throw new Error(t("Sign-in did not return a session"));
  return { token, user: await sessionUser({ authorization: `Bearer ${token}` }) };
}

function bodyOf({ response, body, invalidJson }: JsonReply): unknown {
  if (response.ok && !invalidJson) return body;
  throw new Error(authResponseErrorText(response.status, body, invalidJson));
}

interface SessionUser {
  id: string;
  email: string;
}

async function sessionUser(headers: Record<string, string> = {}): Promise<SessionUser> {
  const init = { headers: { ...ORIGIN, ...headers } };
  const reply = await fetchMobileJson(authUrl("get-session"), init, null);
  const { user } = (bodyOf(reply) ?? {}) as { user?: Partial<SessionUser> };
  if (!isId(user?.id)) throw cannotContinue();
  return { id: user.id, email: String(user.email ?? "") };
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

/** What the link back says. Only the one that this flow waits for counts. */
export function answerOf(link: string, callback: string): URLSearchParams {
  const [whole = ""] = link.split("#", 1);
  const [address = "", query] = whole.split(/\?(.*)/s);
  if (address.replace(/\/$/, "") !== callback) throw cannotContinue();
  const answer = new URLSearchParams(query);
  const code = answer.get("error");
  if (code) throw new Error(authErrorText({ code }, t("Could not continue")));
  return answer;
}

const tokenIn = (cookie: string | null) =>
  cookie ? tokenFromAuthResponse({ headers: new Headers({ "set-cookie": cookie }) }, null) : "";
