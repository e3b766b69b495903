/**
 * What the user has set off and what isn't through yet, on whichever screen. Whoever goes back at
 * once must find it done there all the same, as soon as it is.
 */
const underWay = new Set<Promise<void>>();

export async function followAction(act: () => unknown): Promise<void> {
  const action = (async () => act())();
  const end = action
    .catch(() => {})
    .then(() => {
      underWay.delete(end);
    });
  underWay.add(end);
  await action;
}

/** Calls back when each of them has ended, until the function that it gives is called. */
export function afterActionsUnderWay(act: () => unknown): () => void {
  let isWanted = true;
  for (const action of underWay) {
    void action.then(() => {
      if (isWanted) act();
    });
  }
  return () => {
    isWanted = false;
  };
}
