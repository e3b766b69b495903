import { useEffect, useEffectEvent } from "react";
import { appState } from "@/platform/appState";

/** Long enough for a look at another app, or for a first call that nobody answers. */
const AWAY_MS = 60_000;

/** Whoever takes the device up later may be whom the child speaks of. */
export function useHideWhenAway(tells: boolean, hide: () => void) {
  const comeBack = useEffectEvent(() => {
    if (tells) hide();
  });
  useEffect(() => {
    let leftAt: number | undefined;
    return appState.subscribe((state) => {
      if (state !== "active") {
        leftAt ??= Date.now();
        return;
      }
      if (leftAt !== undefined && Date.now() - leftAt >= AWAY_MS) comeBack();
      leftAt = undefined;
    });
  }, []);
}
