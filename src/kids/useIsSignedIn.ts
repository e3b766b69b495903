import { useEffect, useState, useSyncExternalStore } from "react";
import {
  currentReadySessionGeneration,
  subscribeSessionGeneration,
} from "@/client/session/sessionGeneration";
import { snapshotSessionToken } from "@/client/session/sessionToken";

/** Whether this device holds an account, which a child must not reach. As long as that is unsure, it does. */
export async function isSignedIn(): Promise<boolean> {
  const token = await snapshotSessionToken();
  return !token.ok || token.value !== "";
}

export function useIsSignedIn(): boolean {
  const session = useSyncExternalStore(subscribeSessionGeneration, currentReadySessionGeneration);
  const [shown, setShown] = useState(true);
  useEffect(() => {
    void isSignedIn().then(setShown);
  }, [session]);
  return shown;
}
