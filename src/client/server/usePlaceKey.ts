import { useRef, useSyncExternalStore } from "react";
import { subscribeSessionGeneration } from "../session/sessionGeneration";
import { subscribeApiBase } from "./apiBase";
import { placeKey, rememberPlace } from "./place";
import { subscribeSelectedSpace } from "./selectedSpace";

function subscribe(listener: () => void): () => void {
  const ends = [subscribeApiBase, subscribeSessionGeneration, subscribeSelectedSpace].map((add) =>
    add(listener),
  );
  return () => {
    for (const end of ends) end();
  };
}

/** The component is drawn again when the user moves to another server, session or space. */
export const usePlace = () => useSyncExternalStore(subscribe, placeKey, placeKey);

/**
 * Names the server, the session and the space. As the `key` of a page it begins anew when the user
 * moves elsewhere, which beside the inbox can happen while the page is open.
 */
export function usePlaceKey(): string {
  const place = usePlace();
  const held = useRef({ place, key: place, isSame: rememberPlace() });
  if (place !== held.current.place) {
    // The first space that is selected by name is the one in which the page began.
    const key = held.current.isSame() ? held.current.key : place;
    held.current = { place, key, isSame: rememberPlace() };
  }
  return held.current.key;
}
