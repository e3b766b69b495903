import { useFocusEffect } from "expo-router";
import { useCallback } from "react";

/** Loads whenever the screen comes to the front, and then every so often while it stays there. */
export function useFocusPoll(load: () => unknown, everyMs?: number) {
  useFocusEffect(
    useCallback(() => {
      void load();
      if (everyMs === undefined) return;
      const timer = setInterval(() => void load(), everyMs);
      return () => clearInterval(timer);
    }, [load, everyMs]),
  );
}
