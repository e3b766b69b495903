/**
 * Where the user works: the server, the session, the space. Code that waits for an answer remembers
 * it before, and asks afterwards whether the answer is still wanted.
 */
import { currentSessionGeneration } from "../session/sessionGeneration";
import { currentApiBase } from "./apiBase";
import { selectedSpaceId } from "./selectedSpace";

/** Names the place, for what is kept for it alone. */
export const placeKey = () =>
  JSON.stringify([currentApiBase(), currentSessionGeneration(), selectedSpaceId()]);

/** For what belongs to the account, whichever space is selected. */
export function rememberSession(): () => boolean {
  const server = currentApiBase();
  const session = currentSessionGeneration();
  return () => server === currentApiBase() && session === currentSessionGeneration();
}

/**
 * Remembers the place and gives the question whether the user is still there. Before the first
 * space has been selected by name, being in it by default counts as the same.
 */
export function rememberPlace(): () => boolean {
  const isSameSession = rememberSession();
  const space = selectedSpaceId();
  return () => isSameSession() && (space === null || space === selectedSpaceId());
}
