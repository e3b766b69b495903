/** In which spaces something of the account can be used, as a choice of one menu. */
import type { SpaceAvailability } from "@/contract/base/records";
import type { t as translate } from "@/i18n/translate";
import type { Choice } from "@/ui/controls/MenuPicker";
import type { OwnSpace } from "./useOwnSpaces";

const ALL = "all";
const SEVERAL = "several";

export function availabilityChoices(
  { allSpaces, spaceIds }: SpaceAvailability,
  spaces: readonly OwnSpace[],
  t: typeof translate,
): { value: string; choices: Choice[] } {
  const choices = [
    { key: ALL, label: t("All spaces") },
    ...spaces.map(({ id, name }) => ({ key: id, label: name })),
  ];
  if (allSpaces) return { value: ALL, choices };
  const [first = ""] = spaceIds;
  if (spaceIds.length === 1 && spaces.some(({ id }) => id === first)) {
    return { value: first, choices };
  }
  // Several, or one that belongs to somebody else. Neither can be chosen here, only left.
  const count = spaceIds.length;
  const label = count === 1 ? t("1 space") : t("{count} spaces", { count });
  return { value: SEVERAL, choices: [...choices, { key: SEVERAL, label }] };
}

/** What a choice changes; nothing when it is the one in force. */
export function chosenAvailability(
  { spaceIds }: SpaceAvailability,
  value: string,
  chosen: string,
): SpaceAvailability | undefined {
  if (chosen === value || chosen === SEVERAL) return undefined;
  return chosen === ALL ? { allSpaces: true, spaceIds } : { allSpaces: false, spaceIds: [chosen] };
}

/** Whether a change also reaches spaces that the user is not looking at. */
export const reachesOtherSpaces = (
  availability: SpaceAvailability | undefined,
  ownSpaces: number,
): boolean =>
  availability !== undefined &&
  ownSpaces > 1 &&
  (availability.allSpaces || availability.spaceIds.length > 1);
