/** Numbers every change of the session token, so that `rememberSession` can notice it. */
import { createListeners } from "@/shared/state/store";

let generation = 0;
let ready = 0;
const listeners = createListeners();

export const currentSessionGeneration = () => generation;

/** The last change that is complete: its token is stored and the caches before it are gone. */
export const currentReadySessionGeneration = () => ready;

/** One listener that fails keeps none of the others from hearing. */
export const subscribeSessionGeneration = (listener: () => void) =>
  listeners.add(() => {
    try {
      listener();
    } catch {}
  });

/** Begins a change: from now on answers to the old session are dropped. */
export function moveSessionGeneration(): number {
  generation += 1;
  listeners.tell();
  return generation;
}

/** Ends a change, unless another one has begun meanwhile. */
export function completeSessionGeneration(own: number) {
  if (own !== generation) return;
  ready = own;
  listeners.tell();
}
