/** Today, by its first moment. Row times are told from there, so they change at midnight. */
import { useFocusEffect } from "expo-router";
import { useCallback, useState } from "react";
import { appState } from "@/platform/appState";
import { startOfDay } from "../inbox/rowText";

function nextMidnight(): number {
  const date = new Date();
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + 1).getTime();
}

export function useInboxDay(): number {
  const [day, setDay] = useState(() => startOfDay(Date.now()));
  useFocusEffect(
    useCallback(() => {
      let timer: ReturnType<typeof setTimeout>;
      const follow = () => {
        clearTimeout(timer);
        setDay(startOfDay(Date.now()));
        timer = setTimeout(follow, nextMidnight() - Date.now());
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
    }, []),
  );
  return day;
}
