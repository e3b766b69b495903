import { Animated } from "react-native";

/** For what moves by itself. Lists would draw no further rows while it took itself for a gesture. */
export const glideTo = (value: Animated.Value, config: Animated.TimingAnimationConfig) =>
  Animated.timing(value, { ...config, isInteraction: false });
