/** The mascot at work, breathing a little. Decoration: the text beside it says the same. */
import { Image, type ImageSource } from "expo-image";
import { useEffect } from "react";
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { useReducedMotion } from "../theme/useReducedMotion";

const PICTURES = {
  idle: require("./art/idle.webp"),
  browsing: require("./art/browsing.webp"),
  terminal: require("./art/terminal.webp"),
  call: require("./art/call.webp"),
  team: require("./art/team.webp"),
  night: require("./art/night.webp"),
  done: require("./art/done.webp"),
  decision: require("./art/decision.webp"),
} satisfies Record<string, ImageSource>;

export type MascotPose = keyof typeof PICTURES;
export const MASCOT_POSES = Object.keys(PICTURES) as MascotPose[];

const BREATH = { duration: 2100, easing: Easing.inOut(Easing.sin) };

interface MascotProps {
  pose?: MascotPose;
  size?: number;
  motion?: boolean;
}

export function Mascot({ pose = "idle", size = 160, motion = true }: MascotProps) {
  const breathes = !useReducedMotion() && motion;
  const breath = useSharedValue(0);
  useEffect(() => {
    if (!breathes) return;
    breath.value = withRepeat(withTiming(1, BREATH), -1, true);
    return () => {
      cancelAnimation(breath);
      breath.value = 0;
    };
  }, [breath, breathes]);

  // The feet stay on the ground.
  const grown = useAnimatedStyle(() => ({
    transform: [
      { translateY: size * 0.5 },
      { scaleY: 1 + breath.value * 0.02 },
      { scaleX: 1 + breath.value * 0.012 },
      { translateY: size * -0.5 },
    ],
  }));
  const square = { width: size, height: size };
  return (
    <Animated.View aria-hidden style={[square, grown]}>
      <Image source={PICTURES[pose]} contentFit="contain" style={square} />
    </Animated.View>
  );
}
