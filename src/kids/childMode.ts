/**
 * The child that uses the app now. It is stored nowhere: closing the app ends its session here, and
 * the parent's own screens are back.
 */
import { setChildSessionActive } from "@/client/session/childSession";
import { useStore } from "@/client/useStore";
import type { ChildProfile, ChildSession } from "@/contract/kids/profiles";
import { createStore } from "@/shared/state/store";

export interface ChildMode {
  session: ChildSession;
  profile: ChildProfile;
  /** By a code: whoever is signed in on this device need not be the child's parent. */
  isPaired: boolean;
}

const mode = createStore<ChildMode | undefined>(undefined);

export const currentChildMode = mode.get;
export const useChildMode = () => useStore(mode);

export function enterChildMode(next: ChildMode) {
  mode.set(next);
  setChildSessionActive(true);
}

export function leaveChildMode() {
  setChildSessionActive(false);
  mode.set(undefined);
}
