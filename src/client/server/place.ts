/** Where the user works: the server, the session, the space. */
import { currentSessionGeneration } from "../session/sessionGeneration";
import { currentApiBase } from "./apiBase";
import { selectedSpaceId } from "./selectedSpace";

/**
 * Remembers the place and gives the question whether the user is still there. Before the first
 * space has been selected by name, being in it by default counts as the same.
 */
export function rememberPlace(): () => boolean {
  const server = currentApiBase();
  const session = currentSessionGeneration();
  const space = selectedSpaceId();
  return () =>
    server === currentApiBase() &&
    session === currentSessionGeneration() &&
    (space === null || space === selectedSpaceId());
}
