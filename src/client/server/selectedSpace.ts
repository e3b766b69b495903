/** The id of the space in which the user works. Its storage is the affair of `spaceSelection`. */

let selected = "";
let generation = 0;

export const selectedSpaceId = (): string | null => selected || null;

/** Moves at every change, also at one that is undone later. */
export const spaceSelectionGeneration = () => generation;

export function setSelectedSpace(spaceId: string): number {
  selected = spaceId;
  generation += 1;
  return generation;
}
