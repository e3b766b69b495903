import { useNavigationContainerRef } from "expo-router";
import { useCallback } from "react";
import { rememberPlace } from "../server/place";

/**
 * For what a screen does after a wait. `const isHere = visit()` before the wait; afterwards
 * `isHere()` tells whether the user still looks at the same screen, in the same session and space.
 * Beside the inbox, that is the screen next to the inbox.
 */
export function useVisit() {
  const screens = useNavigationContainerRef();
  return useCallback(() => {
    const isSamePlace = rememberPlace();
    const shown = () => (screens.getCurrentRoute() as { key: string } | undefined)?.key;
    const before = shown();
    return () => isSamePlace() && shown() === before;
  }, [screens]);
}
