import { useState } from "react";
import { errorText } from "../errors/errorText";
import { type OneAtATime, useOneAtATime } from "./useOneAtATime";

/**
 * Something that the user sets off: one at a time, also when a second press comes before the screen
 * shows the first. What goes wrong ends up in `error`, as a sentence to show. Actions that must not
 * run beside each other share one `turn`.
 */
export function useAction(turn?: OneAtATime) {
  const own = useOneAtATime();
  const { busy, run: take } = turn ?? own;
  const [error, setError] = useState<string>();
  const run = (action: () => Promise<unknown>, fallback?: string) =>
    take(async () => {
      setError(undefined);
      try {
        await action();
      } catch (failure) {
        setError(errorText(failure, fallback));
      }
    });
  return { busy, error, setError, run };
}
