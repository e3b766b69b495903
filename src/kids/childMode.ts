/**
 * The child that uses the app now. It is stored nowhere: closing the app ends its session here, and
 * the family PIN stands before the parent's own screens.
 */
import { useStore } from "@/client/screen/useStore";
import { setChildSessionActive } from "@/client/session/childSession";
import { lockForChild, openFamilyLock } from "@/client/session/familyLock";
import { loadSessionToken } from "@/client/session/sessionToken";
import type { ChildFeatures } from "@/contract/kids/controls";
import type { ChildProfile, ChildSession } from "@/contract/kids/profiles";
import { dialogs } from "@/platform/dialogs";
import { keyboard } from "@/platform/keyboard";
import { createStore } from "@/shared/state/store";

export interface ChildMode {
  session: ChildSession;
  profile: ChildProfile;
  /** The features as they were when the session began, if they were known. */
  features: ChildFeatures | undefined;
  /** The session came with a code: who is signed in here need not be the child's parent. */
  isPaired: boolean;
  /** The service takes nothing more from this session. */
  isOver?: boolean;
}

const mode = createStore<ChildMode | undefined>(undefined);

export const currentChildMode = mode.get;
export const useChildMode = () => useStore(mode);

/**
 * Hands the device to the child. What lies over the screen is answered first, and nothing more comes
 * as long as somebody is signed in. `isWanted` is asked after the wait.
 */
export async function enterChildMode(next: ChildMode, isWanted: () => boolean) {
  const hasAccount = (await loadSessionToken()) !== "";
  try {
    if (hasAccount) await dialogs.rest();
    if (!isWanted()) return;
    // Without this lock, the end of the app would open the account.
    const isLocked = await lockForChild(next.profile.id);
    if (hasAccount && !isLocked) throw new Error("The lock could not be stored");
    mode.set(next);
    setChildSessionActive(true);
    void keyboard.keepPrivate(true);
  } finally {
    // Also a child that was there before is still there.
    if (!mode.get()) dialogs.resume();
  }
}

/** The screen stays, since a child may be reading there whom to call. */
export function endChildSession(token: string) {
  const held = mode.get();
  if (held?.session.token === token && !held.isOver) mode.set({ ...held, isOver: true });
}

/** For whoever has typed the family PIN, or has an account without one. */
export function openAccount(isParent = true) {
  openFamilyLock(isParent);
  leaveChildMode();
}

export function leaveChildMode() {
  setChildSessionActive(false);
  mode.set(undefined);
  void keyboard.keepPrivate(false);
  dialogs.resume();
}
