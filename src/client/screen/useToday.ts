import { useSyncExternalStore } from "react";
import { appState } from "@/platform/appState";

const today = () => new Date().setHours(0, 0, 0, 0);

function nextMidnight(): number {
  const date = new Date();
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + 1).getTime();
}

function followDay(listener: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const follow = () => {
    clearTimeout(timer);
    timer = setTimeout(follow, nextMidnight() - Date.now());
    listener();
  };
  follow();
  // Timers rest while the app sleeps.
  const stop = appState.subscribe((activity) => {
    if (activity === "active") follow();
  });
  return () => {
    clearTimeout(timer);
    stop();
  };
}

/** Today, by its first moment. Whatever says "today" or names a weekday is drawn anew with it. */
export const useToday = (): number => useSyncExternalStore(followDay, today, today);
