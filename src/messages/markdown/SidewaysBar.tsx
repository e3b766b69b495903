import type { Animated } from "react-native";

export interface BarProps {
  /** How far the content is pushed aside. */
  pushed: Animated.Value;
  viewport: number;
  content: number;
}

/** Says that there is more beside what is seen. The phone draws its own. */
export const SidewaysBar = (_: BarProps) => null;
