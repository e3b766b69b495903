/**
 * What signing in elsewhere, with a passkey and with a new password have in common: a token comes after
 * a wait, and counts only for who is still there.
 */
import { t } from "@/i18n/translate";
import { sessionSaveErrorText } from "../errors/errorText";
import { resumeLiveNotifications } from "../notifications/liveNotifications";
import { currentApiBase } from "../server/apiBase";
import { rememberSession } from "../server/place";
import { selectedSpaceId } from "../server/selectedSpace";
import { clearSpace } from "../server/spaceSelection";
import { refuseToChild } from "../session/childSession";
import { lockNewSession } from "../session/familyLock";
import { currentSessionGeneration } from "../session/sessionGeneration";
import { replaceSessionTokenIfCurrent } from "../session/sessionToken";

export const cannotContinue = () => new Error(t("Could not continue"));

let attempts = 0;

/** Gives the question whether this is still the newest way in that the user has tried. */
export function beginAttempt(): () => boolean {
  attempts += 1;
  const own = attempts;
  return () => own === attempts;
}

/** Remembers the server and the session for which a flow began. */
export function beginAuthFlow() {
  const apiBase = currentApiBase();
  const generation = currentSessionGeneration();
  const isSameSession = rememberSession();
  beginAttempt();
  return {
    apiBase,
    /** Throws once another session has begun. To be called after each wait. */
    check() {
      if (!isSameSession()) throw cannotContinue();
      refuseToChild();
    },
    /** False when a newer session has taken the place. Whoever signs in starts without a space. */
    async keepSession(token: string, { leaveSpace }: { leaveSpace: boolean }): Promise<boolean> {
      if (!isSameSession()) return false;
      try {
        if (!leaveSpace) return await renewSession(apiBase, generation, token);
        if (!(await clearSpace())) throw new Error();
        return await lockNewSession(() => replaceSessionTokenIfCurrent(generation, token));
      } catch (error) {
        throw new Error(sessionSaveErrorText(error));
      }
    },
  };
}

/**
 * Goes on with a new token as the same person in the same space. What follows the server while the app
 * sleeps learns the token, too.
 */
async function renewSession(apiBase: string, generation: number, token: string): Promise<boolean> {
  try {
    return await replaceSessionTokenIfCurrent(generation, token);
  } finally {
    const spaceId = selectedSpaceId();
    if (spaceId && currentSessionGeneration() === generation + 1) {
      await resumeLiveNotifications(apiBase, token, spaceId).catch(() => {});
    }
  }
}

export type AuthFlow = ReturnType<typeof beginAuthFlow>;
