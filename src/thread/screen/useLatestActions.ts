import { useLayoutEffect, useState } from "react";

/**
 * One record of actions for the life of the screen, which always calls the screen's newest ones.
 * With another record for each drawing, all that is given them would be drawn again each time.
 */
export function useLatestActions<Actions extends object>(actions: Actions): Actions {
  const [{ stable, latest }] = useState(() => {
    const latest = { actions };
    const forward = (name: keyof Actions) => [
      name,
      (...given: unknown[]) => (latest.actions[name] as (...given: unknown[]) => unknown)(...given),
    ];
    const names = Object.keys(actions) as (keyof Actions)[];
    return { latest, stable: Object.fromEntries(names.map(forward)) as Actions };
  });
  useLayoutEffect(() => {
    latest.actions = actions;
  });
  return stable;
}
