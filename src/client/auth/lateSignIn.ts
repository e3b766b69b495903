/**
 * Links back from another service for which no flow waits any more: the user had come back without
 * them, or the app has ended.
 */
import { createStore } from "@/shared/state/store";
import { noteAnswered } from "../cache/changes";
import { authHeaders } from "../server/requestContext";
import { loadSessionToken } from "../session/sessionToken";
import { beginAuthFlow } from "./authFlow";
import { isSigningInElsewhere } from "./singleSignOn";
import {
  ACCOUNT_LINK,
  answerOf,
  awaited,
  renewAs,
  SIGN_IN_LINK,
  sessionIn,
  sessionUser,
  signInWith,
} from "./ssoAnswer";

export const lateSignInLink = createStore<string | undefined>(undefined);
/** The link, where it came back to somebody who is signed in. */
export const lateAccountLink = createStore<string | undefined>(undefined);

export async function receiveSignInLink(link: string): Promise<void> {
  if (isSigningInElsewhere()) return;
  const isSignedIn = Boolean(await loadSessionToken());
  if (link.startsWith(SIGN_IN_LINK) && !isSignedIn) lateSignInLink.set(link);
  if (link.startsWith(ACCOUNT_LINK) && isSignedIn) lateAccountLink.set(link);
}

function taken(store: typeof lateSignInLink): string | undefined {
  const link = store.get();
  store.set(undefined);
  return link;
}

/** Any page can make such a link, so `isWanted` has to ask whether to sign in as this user. */
export async function finishLateSignIn(
  isWanted: (email: string) => Promise<boolean>,
): Promise<boolean> {
  const link = taken(lateSignInLink);
  const note = await awaited.read();
  if (!link || note?.mode !== "sign-in") return false;
  const flow = beginAuthFlow();
  const session = await sessionIn(answerOf(link, SIGN_IN_LINK, note.provider));
  flow.check();
  if (!(await isWanted(session.user.email))) return false;
  await awaited.forget();
  return signInWith(session, flow);
}

/** Only the user who left to sign in again can come back with the link, and nobody else. */
export async function finishLateAccountLink(): Promise<void> {
  const link = taken(lateAccountLink);
  const note = await awaited.read();
  if (!link || !note || note.mode === "sign-in") return;
  const flow = beginAuthFlow();
  await awaited.forget();
  const answer = answerOf(link, ACCOUNT_LINK, note.provider);
  if (!note.userId) return noteAnswered("auth");
  const current = await sessionUser(await authHeaders());
  flow.check();
  if (current.id === note.userId) await renewAs(note.userId, answer, flow);
}
