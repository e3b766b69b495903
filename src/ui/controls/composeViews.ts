/** Whether this build of the app contains a control of Android's own interface library. */

type Registry = { getViewConfig?: (module: string, view: string) => unknown };

const known = new Map<string, boolean>();

export function isComposeViewAvailable(name: string): boolean {
  const answer = known.get(name) ?? hasView(name);
  known.set(name, answer);
  return answer;
}

export const areComposeViewsAvailable = (names: readonly string[]) =>
  names.every(isComposeViewAvailable);

function hasView(name: string): boolean {
  try {
    const { expo } = globalThis as { expo?: Registry };
    return Boolean(expo?.getViewConfig?.("ExpoUI", name));
  } catch {
    return false;
  }
}
