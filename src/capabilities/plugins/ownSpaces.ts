import { useEffect, useState } from "react";
import { rpc } from "@/client/rpc/rpc";
import type { SpaceAvailability } from "@/contract/base/records";

export interface OwnSpace {
  id: string;
  name: string;
}

/** Empty until they are known. */
export function useOwnSpaces(): readonly OwnSpace[] {
  const [spaces, setSpaces] = useState<readonly OwnSpace[]>([]);
  useEffect(() => {
    let isWanted = true;
    rpc("spaces/list").then(
      (answer) => {
        if (isWanted) setSpaces(answer.spaces.map(({ id, name }) => ({ id, name })));
      },
      () => {},
    );
    return () => {
      isWanted = false;
    };
  }, []);
  return spaces;
}

/** Whether a change also reaches spaces that the user is not looking at. */
export const reachesOtherSpaces = (
  availability: SpaceAvailability | undefined,
  ownSpaces: number,
): boolean =>
  availability !== undefined &&
  ownSpaces > 1 &&
  (availability.allSpaces || availability.spaceIds.length > 1);
