import { useFocusEffect } from "expo-router";
import { useCallback, useRef } from "react";
import { appState } from "@/platform/appState";

/** Runs each time the user comes back to the app while this screen is in front. */
export function useReturnToApp(onReturn: () => void) {
  const latest = useRef(onReturn);
  latest.current = onReturn;
  useFocusEffect(
    useCallback(
      () =>
        appState.subscribe((state) => {
          if (state === "active") latest.current();
        }),
      [],
    ),
  );
}
