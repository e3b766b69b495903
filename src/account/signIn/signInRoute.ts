/** The ways to the sign-in screen. */
import { type Href, router } from "expo-router";

export const explicitSignInRoute = { pathname: "/sign-in", params: { mode: "in" } } as const;

export const initialAuthMode = (mode: unknown) => (mode === "in" ? "in" : "up");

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
