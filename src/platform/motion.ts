import { AccessibilityInfo } from "react-native";

/** Whether the user asked the device for less movement. */
export type Motion = {
  isReduced: () => boolean;
  subscribe: (listener: () => void) => () => void;
};

const listeners = new Set<() => void>();
let reduced = false;

function set(value: boolean) {
  if (value === reduced) return;
  reduced = value;
  for (const listener of [...listeners]) listener();
}

// The system only answers later; until then things move.
AccessibilityInfo.isReduceMotionEnabled().then(set, () => {});
AccessibilityInfo.addEventListener("reduceMotionChanged", set);

export const motion: Motion = {
  isReduced: () => reduced,
  subscribe: (listener) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
};
