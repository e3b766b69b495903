import { useEffect, useEffectEvent } from "react";
import { appState } from "@/platform/appState";
import { secrets } from "@/platform/secrets";

/** Long enough for a look at another app, or for a first call that nobody answers. */
const AWAY_MS = 60_000;

/** Parts of the screen that tell something now. */
let telling = 0;

/** The list of recent apps shows no picture of them. */
function noteTelling(change: 1 | -1) {
  telling += change;
  secrets.setOnScreen(telling > 0);
}

/** Whoever takes the device up later may be whom the child speaks of. */
export function useHideWhenAway(tells: boolean, hide: () => void) {
  const comeBack = useEffectEvent(() => {
    if (tells) hide();
  });
  useEffect(() => {
    if (!tells) return;
    noteTelling(1);
    return () => noteTelling(-1);
  }, [tells]);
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
