/** What another service sends back: a link with a new session, or with the reason why there is none. */
import { t } from "@/i18n/translate";
import { isId, oneOf, orAbsent, recordOf } from "@/shared/records/recordOf";
import { authErrorText, authResponseErrorText } from "../errors/authErrorText";
import { createReturnNote } from "../returnNote";
import { fetchMobileJson, type JsonReply } from "../rpc/fetchJson";
import { tokenFromAuthResponse } from "../session/authReplyToken";
import { loadSessionToken } from "../session/sessionToken";
import { type AuthFlow, cannotContinue } from "./authFlow";
import { endSessionThere } from "./endedSessions";
import { authUrl, ORIGIN } from "./requests";

export type SsoMode = "sign-in" | "link" | "reauthenticate";
/** "oidc" is the service that the server itself has chosen. */
export type SsoProvider = "oidc" | "google" | "apple";

export const SIGN_IN_LINK = "tuvi://sign-in";
export const ACCOUNT_LINK = "tuvi://account";

interface AwaitedAnswer {
  mode: SsoMode;
  provider: SsoProvider;
  /** Who is to sign in again. */
  userId?: string | undefined;
}

/** Outlives the app, which Android may end while the browser is open. */
export const awaited = createReturnNote<AwaitedAnswer>(
  "tuvi.awaited_sign_in",
  recordOf({
    mode: oneOf(["sign-in", "link", "reauthenticate"]),
    provider: oneOf(["oidc", "google", "apple"]),
    userId: orAbsent(isId),
  }),
);

/** What the link back says, if it is the one that this flow waits for. */
export function answerOf(link: string, callback: string, provider: SsoProvider): URLSearchParams {
  const [whole = ""] = link.split("#", 1);
  const [address = "", query] = whole.split(/\?(.*)/s);
  if (address.replace(/\/$/, "") !== callback) throw cannotContinue();
  const answer = new URLSearchParams(query);
  const code = answer.get("error");
  // Only the server's own service can be linked to an account.
  if (code === "account_not_linked" && provider !== "oidc") {
    throw new Error(t("This email already has an account. Sign in the way you did before."));
  }
  if (code) throw new Error(authErrorText({ code }, t("Could not continue")));
  return answer;
}

interface NewSession {
  token: string;
  user: SessionUser;
}

export async function sessionIn(answer: URLSearchParams): Promise<NewSession> {
  const token = tokenIn(answer.get("cookie"));
  if (!token) throw new Error(t("Sign-in did not return a session"));
  return { token, user: await sessionUser({ authorization: `Bearer ${token}` }) };
}

interface SessionUser {
  id: string;
  email: string;
}

export async function sessionUser(headers: Record<string, string> = {}): Promise<SessionUser> {
  const init = { headers: { ...ORIGIN, ...headers } };
  const reply = await fetchMobileJson(authUrl("get-session"), init, null);
  const { user } = (bodyOf(reply) ?? {}) as { user?: Partial<SessionUser> };
  if (!isId(user?.id)) throw cannotContinue();
  return { id: user.id, email: String(user.email ?? "") };
}

const tokenIn = (cookie: string | null) =>
  cookie ? tokenFromAuthResponse({ headers: new Headers({ "set-cookie": cookie }) }, null) : "";

export function bodyOf({ response, body, invalidJson }: JsonReply): unknown {
  if (response.ok && !invalidJson) return body;
  throw new Error(authResponseErrorText(response.status, body, invalidJson));
}

export function signInWith({ token }: NewSession, flow: AuthFlow): Promise<boolean> {
  flow.check();
  return flow.keepSession(token, { leaveSpace: true });
}

/** Goes on as the same user. The session before ends, or it would stay as one more device. */
export async function renewAs(
  userId: string,
  answer: URLSearchParams,
  flow: AuthFlow,
): Promise<boolean> {
  const { token, user } = await sessionIn(answer);
  if (user.id !== userId) {
    void endSessionThere(flow.apiBase, token, { endsPush: false });
    throw new Error(t("That was another account. Sign in again with the one you use here."));
  }
  flow.check();
  const before = await loadSessionToken();
  const isKept = await flow.keepSession(token, { leaveSpace: false });
  if (isKept) await endSessionThere(flow.apiBase, before, { endsPush: false });
  return isKept;
}
