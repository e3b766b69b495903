/** What a 401 means: the session is over, or the selected space is gone. */
import { createListeners } from "@/shared/state/store";
import {
  lostSpace,
  selectedSpaceId,
  setSelectedSpace,
  spaceSelectionGeneration,
} from "../server/selectedSpace";
import { clearStaleSpaceSelection } from "../server/spaceSelection";
import { currentSessionGeneration } from "../session/sessionGeneration";
import { clearSessionToken } from "../session/sessionToken";

const rejected = createListeners();

/** Called once the rejected session is cleared. */
export const subscribeSessionRejected = rejected.add;

let accountChanges = 0;

/**
 * Changing a password and deleting an account end the session on the server before the reply is
 * here. Meanwhile a 401 says nothing.
 */
export async function duringAccountChange<T>(change: () => Promise<T>): Promise<T> {
  accountChanges += 1;
  try {
    return await change();
  } finally {
    accountChanges -= 1;
  }
}

/** Ends the session that the server has refused, unless another one has begun. */
export async function rejectSession(session: number): Promise<void> {
  if (accountChanges > 0 || session !== currentSessionGeneration()) return;
  await clearSessionToken();
  rejected.tell();
}

export async function leaveLostSpace(spaceId: string): Promise<void> {
  setSelectedSpace("");
  lostSpace.set(spaceId);
  await clearStaleSpaceSelection();
}

export const isSelectedSpace = (spaceId: string, generation: number) =>
  spaceId === selectedSpaceId() && generation === spaceSelectionGeneration();
