import { useState } from "react";
import { useAction } from "./useAction";

/**
 * Several actions on one screen, of which only one runs at a time. `busy` names the one that runs,
 * so that its own button can show it.
 */
export function useNamedAction() {
  const { busy, error, setError, run } = useAction();
  const [running, setRunning] = useState<string>();
  const runNamed = (name: string, action: () => Promise<unknown>, fallback?: string) =>
    run(() => {
      setRunning(name);
      return action();
    }, fallback);
  return { busy: busy ? running : undefined, error, setError, run: runNamed };
}
