import { useEffect, useEffectEvent } from "react";
import { appState } from "@/platform/appState";

/** Runs each time the app leaves the front while this part of a screen is there. */
export function useLeavingApp(onLeave: () => void) {
  const leave = useEffectEvent(onLeave);
  useEffect(
    () =>
      appState.subscribe((state) => {
        if (state !== "active") leave();
      }),
    [],
  );
}
