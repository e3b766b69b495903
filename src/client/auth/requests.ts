/** What the sign-in endpoints have in common: where they are and which headers they want. */
import { getActiveUiLocale } from "@/i18n/activeLocale";
import { noteAnswered } from "../cache/changes";
import { authResponseErrorText } from "../errors/authErrorText";
import { fetchMobileJson, type JsonReply } from "../rpc/fetchJson";
import { rpc } from "../rpc/rpc";
import { currentApiBase } from "../server/apiBase";
import { authHeaders } from "../server/requestContext";

export const authUrl = (path: string) => `${currentApiBase()}/api/auth/${path}`;

export const ORIGIN = { origin: "tuvi://" };
export const JSON_BODY = { "content-type": "application/json", ...ORIGIN };
const inOurLanguage = () => ({ "x-tuvi-locale": getActiveUiLocale() });

/** Before anyone is signed in. */
export function postAuth(
  path: string,
  body: unknown,
  headers: Record<string, string> = {},
): Promise<JsonReply> {
  const all = { ...JSON_BODY, ...inOurLanguage(), ...headers };
  return post(path, body, all, {});
}

export const signedInJsonHeaders = async () => ({ ...JSON_BODY, ...(await authHeaders()) });

export async function postSignedIn(path: string, body: unknown = {}): Promise<JsonReply> {
  return noted(await post(path, body, await signedInJsonHeaders(), {}));
}

/** For endpoints that write to the user: their letters are in the app's language. */
export async function postSignedInAuth(path: string, body: unknown = {}): Promise<void> {
  const headers = { ...inOurLanguage(), ...(await signedInJsonHeaders()) };
  const reply = noted(await post(path, body, headers, null));
  if (reply.response.ok) return;
  throw new Error(authResponseErrorText(reply.response.status, reply.body, reply.invalidJson));
}

function noted(reply: JsonReply): JsonReply {
  if (reply.response.ok) noteAnswered("auth");
  return reply;
}

/** Many requests here carry a password or a code, which no redirect may take to another host. */
function post(path: string, body: unknown, headers: Record<string, string>, fallback: unknown) {
  const init: RequestInit = {
    method: "POST",
    headers,
    body: JSON.stringify(body),
    redirect: "error",
  };
  return fetchMobileJson(authUrl(path), init, fallback);
}

export const getAnonymously = (path: string) => fetchMobileJson(authUrl(path), { headers: ORIGIN });

export const signedInReadHeaders = async () => ({ ...ORIGIN, ...(await authHeaders()) });

export async function getSignedIn(path: string): Promise<JsonReply> {
  const reply = await fetchMobileJson(
    authUrl(path),
    { headers: await signedInReadHeaders() },
    null,
  );
  // Whether the session is over is found out in one way for the whole app.
  if (reply.response.status === 401) void rpc("me").catch(() => {});
  return reply;
}
