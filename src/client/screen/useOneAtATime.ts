import { useRef, useState } from "react";

/** Runs one action at a time, also when a second press comes before the screen shows the first. */
export function useOneAtATime() {
  const isRunning = useRef(false);
  const [busy, setBusy] = useState(false);
  const run = async (action: () => Promise<void>) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    try {
      await action();
    } finally {
      isRunning.current = false;
      setBusy(false);
    }
  };
  return { busy, run };
}

export type OneAtATime = ReturnType<typeof useOneAtATime>;
