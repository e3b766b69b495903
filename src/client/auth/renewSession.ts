import { resumeLiveNotifications } from "../notifications/liveNotifications";
import { selectedSpaceId } from "../server/selectedSpace";
import { currentSessionGeneration } from "../session/sessionGeneration";
import { replaceSessionTokenIfCurrent } from "../session/sessionToken";

/**
 * Goes on with a new token as the same person in the same space. False when the session has changed
 * since `generation`. What follows the server while the app sleeps learns the token, too.
 */
export async function renewSession(
  apiBase: string,
  generation: number,
  token: string,
): Promise<boolean> {
  try {
    return await replaceSessionTokenIfCurrent(generation, token);
  } finally {
    const spaceId = selectedSpaceId();
    if (spaceId && currentSessionGeneration() === generation + 1) {
      await resumeLiveNotifications(apiBase, token, spaceId).catch(() => {});
    }
  }
}
