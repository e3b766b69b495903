/** The ways to the sign-in screen. */
import { type Href, router } from "expo-router";
import { familyLock } from "@/client/session/familyLock";
import { currentSessionGeneration } from "@/client/session/sessionGeneration";
import { createStore } from "@/shared/state/store";

export const explicitSignInRoute = { pathname: "/sign-in", params: { mode: "in" } } as const;

export const initialAuthMode = (mode: unknown) => (mode === "in" ? "in" : "up");

/** The server has refused the last session, and its user will wonder why they have to sign in. */
export const isSignedOutByServer = createStore(false);

/** The session whose account was deleted. */
let lastOfItsAccount: number | undefined;

/**
 * Where the inbox leads whoever has no session. Beside other screens the inbox may notice the end
 * of a session before these have left: those who had an account sign in, all others sign up.
 */
export function routeWithoutSession(): Href {
  // A child's own device, on which the app has ended: the child needs the next code.
  if (familyLock.get() === "child") return "/kids-pair";
  const generation = currentSessionGeneration();
  const isNew = generation === 0 || generation - 1 === lastOfItsAccount;
  return isNew ? "/sign-in" : explicitSignInRoute;
}

/** Deletes the account, after which there is nothing left to sign in to. */
export async function leaveForSignUp(deleteAccount: () => Promise<void>) {
  lastOfItsAccount = currentSessionGeneration();
  try {
    await deleteAccount();
  } catch (error) {
    lastOfItsAccount = undefined;
    throw error;
  }
  replaceWithSignIn("/sign-in");
}

/** Several requests may find at once that their session has ended. */
const PAUSE_MS = 1_500;
let carriedOutAt = Number.NEGATIVE_INFINITY;

/** Leaves no screen of the old session to go back to. */
export function replaceWithSignIn(route: Href = explicitSignInRoute) {
  if (Date.now() - carriedOutAt < PAUSE_MS) return;
  carriedOutAt = Date.now();
  if (router.canDismiss()) router.dismissAll();
  router.replace(route);
}
