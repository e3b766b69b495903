import { useEffect, useState, useSyncExternalStore } from "react";
import {
  currentReadySessionGeneration,
  subscribeSessionGeneration,
} from "@/client/session/sessionGeneration";
import { snapshotSessionToken } from "@/client/session/sessionToken";

/** Whether this device holds an account, which only the PIN opens. As long as that is unsure, it does. */
export function useIsSignedIn(): boolean {
  const session = useSyncExternalStore(subscribeSessionGeneration, currentReadySessionGeneration);
  const [isSignedIn, setSignedIn] = useState(true);
  useEffect(() => {
    void snapshotSessionToken().then((token) => setSignedIn(!token.ok || token.value !== ""));
  }, [session]);
  return isSignedIn;
}
