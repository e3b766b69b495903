/** What signing in elsewhere and with a passkey have in common: they wait long, and for outsiders. */

import { t } from "@/i18n/translate";
import { sessionSaveErrorText } from "../errors/errorText";
import { currentApiBase } from "../server/apiBase";
import { rememberSession } from "../server/place";
import { clearSpace } from "../server/spaceSelection";
import { refuseToChild } from "../session/childSession";
import { lockNewSession } from "../session/familyLock";
import { currentSessionGeneration } from "../session/sessionGeneration";
import { replaceSessionTokenIfCurrent } from "../session/sessionToken";
import { renewSession } from "./renewSession";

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
    /** To be asked after each wait. */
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

export type AuthFlow = ReturnType<typeof beginAuthFlow>;
