import { useRef, useState } from "react";
import { errorText } from "./errors/errorText";

/**
 * Something that the user sets off: one at a time, also when a second press comes before the screen
 * shows the first. What goes wrong ends up in `error`, as a sentence to show.
 */
export function useAction() {
  const isRunning = useRef(false);
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string>();
  const run = async (action: () => Promise<unknown>, fallback?: string) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    setError(undefined);
    try {
      await action();
    } catch (failure) {
      setError(errorText(failure, fallback));
    } finally {
      isRunning.current = false;
      setBusy(false);
    }
  };
  return { busy, error, setError, run };
}
