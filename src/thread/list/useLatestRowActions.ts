import { useLayoutEffect, useState } from "react";
import type { ThreadRowActions } from "@/messages/types";

/**
 * One record of actions for the life of the screen, which always calls the screen's newest ones.
 * With another record for each drawing, every row would be drawn again each time.
 */
export function useLatestRowActions(actions: ThreadRowActions): ThreadRowActions {
  const [{ stable, latest }] = useState(() => {
    const latest = { actions };
    const forward = (name: keyof ThreadRowActions) => [
      name,
      (...given: unknown[]) => (latest.actions[name] as (...given: unknown[]) => unknown)(...given),
    ];
    const names = Object.keys(actions) as (keyof ThreadRowActions)[];
    return { latest, stable: Object.fromEntries(names.map(forward)) as ThreadRowActions };
  });
  useLayoutEffect(() => {
    latest.actions = actions;
  });
  return stable;
}
