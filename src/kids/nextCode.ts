import { currentChildMode, leaveChildMode } from "./childMode";
import { kidsApi } from "./kidsApi";
import { isSignedIn } from "./useIsSignedIn";

/**
 * The next day's link may find the session of the day before, which only the service knows to be over.
 * Says whether the device is free for the new code.
 */
export async function leaveEndedSession(): Promise<boolean> {
  if (!currentChildMode() || (await isSignedIn())) return false;
  await kidsApi.me().catch(() => {});
  if (!currentChildMode()?.isOver) return false;
  leaveChildMode();
  return true;
}
