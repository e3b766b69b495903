import { useSyncExternalStore } from "react";
import { currentSessionGeneration, subscribeSessionGeneration } from "../session/sessionGeneration";
import { currentApiBase, subscribeApiBase } from "./apiBase";
import { selectedSpaceId, subscribeSelectedSpace } from "./selectedSpace";

const placeKey = () =>
  JSON.stringify([currentApiBase(), currentSessionGeneration(), selectedSpaceId()]);

function subscribe(listener: () => void): () => void {
  const ends = [subscribeApiBase, subscribeSessionGeneration, subscribeSelectedSpace].map((add) =>
    add(listener),
  );
  return () => {
    for (const end of ends) end();
  };
}

/**
 * Names the server, the session and the space. As the `key` of a page it begins anew when the user
 * moves elsewhere, which beside the inbox can happen while the page is open.
 */
export const usePlaceKey = () => useSyncExternalStore(subscribe, placeKey, placeKey);
