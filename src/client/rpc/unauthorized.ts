/** What a 401 means: the session is over, or the selected space is gone. */
import { createListeners } from "@/shared/state/store";
import {
  lostSpace,
  selectedSpaceId,
  setSelectedSpace,
  spaceSelectionGeneration,
} from "../server/selectedSpace";
import { clearStaleSpaceSelection } from "../server/spaceSelection";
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

export const isAccountChanging = () => accountChanges > 0;

export async function rejectSession(): Promise<void> {
  await clearSessionToken();
  rejected.tell();
}

/**
 * Asks without the space that was refused. When that works, the selection was stale and is
 * forgotten; when it fails, the space is selected again.
 */
export async function withoutSelectedSpace<T>(ask: () => Promise<T>): Promise<T> {
  const refused = selectedSpaceId() ?? "";
  setSelectedSpace("");
  try {
    const answer = await ask();
    if (!selectedSpaceId()) {
      lostSpace.set(refused);
      await clearStaleSpaceSelection();
    }
    return answer;
  } catch (error) {
    if (!selectedSpaceId()) setSelectedSpace(refused);
    throw error;
  }
}

export const isSelectedSpace = (spaceId: string | undefined, generation: number) =>
  spaceId !== undefined &&
  spaceId === selectedSpaceId() &&
  generation === spaceSelectionGeneration();
