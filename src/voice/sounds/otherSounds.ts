/** What the app itself lets sound beside a call, which would take it for the user's words. */
import { createStore } from "@/shared/state/store";

const sounding = new Set<object>();

export const hasOtherSounds = createStore(false);

export function noteSound(player: object, isPlaying: boolean) {
  if (isPlaying) sounding.add(player);
  else sounding.delete(player);
  hasOtherSounds.set(sounding.size > 0);
}
