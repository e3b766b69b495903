/** The id of the space in which the user works. Its storage is the affair of `spaceSelection`. */
import { createListeners, createStore } from "@/shared/state/store";

let selected = "";
let generation = 0;
const listeners = createListeners();

export const selectedSpaceId = (): string | null => selected || null;

export const subscribeSelectedSpace = listeners.add;

/** Moves at every change, also at one that is undone later. */
export const spaceSelectionGeneration = () => generation;

/** The space that was left because the server knows it no more, until it is selected again. */
export const lostSpace = createStore<string | null>(null);

export function setSelectedSpace(spaceId: string): number {
  if (spaceId === lostSpace.get()) lostSpace.set(null);
  selected = spaceId;
  generation += 1;
  listeners.tell();
  return generation;
}
