import { useNavigation } from "expo-router";
import { useCallback } from "react";
import { rememberPlace } from "./server/place";

/**
 * For what a screen does after a wait. `const isHere = visit()` before the wait; afterwards
 * `isHere()` tells whether the user still looks at this screen, in the same session and space.
 */
export function useVisit() {
  const navigation = useNavigation();
  return useCallback(() => {
    const isSamePlace = rememberPlace();
    return () => isSamePlace() && navigation.isFocused();
  }, [navigation]);
}
