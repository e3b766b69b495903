import { useEffect, useRef } from "react";
import { announce } from "@/platform/announce";
import type { ShownItem } from "./conversation";

/** A screen reader says what the tutor has answered. Whom to call speaks up by itself. */
export function useAnnouncedReply(items: readonly ShownItem[], busy: boolean) {
  const wasBusy = useRef(busy);
  useEffect(() => {
    const last = items.at(-1);
    if (wasBusy.current && !busy && last && last.from !== "child" && !last.crisis) {
      announce(last.text);
    }
    wasBusy.current = busy;
  }, [items, busy]);
}
