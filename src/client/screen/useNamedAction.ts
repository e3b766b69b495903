import { useState } from "react";
import { useAction } from "./useAction";
import type { OneAtATime } from "./useOneAtATime";

/**
 * Several actions on one screen, of which only one runs at a time. `busy` names the one that runs,
 * so that its own button can show it. Those of others in the same `turn` have no name here.
 */
export function useNamedAction(turn?: OneAtATime) {
  const { error, setError, run } = useAction(turn);
  const [running, setRunning] = useState<string>();
  const runNamed = (name: string, action: () => Promise<unknown>, fallback?: string) =>
    run(async () => {
      setRunning(name);
      try {
        await action();
      } finally {
        setRunning(undefined);
      }
    }, fallback);
  return { busy: running, error, setError, run: runNamed };
}
