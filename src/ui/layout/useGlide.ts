import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from "react";
import { Animated, type View } from "react-native";
import { motion } from "@/platform/motion";
import { glideTo } from "./glideTo";

const GLIDES_FOR_MS = 250;
/** Nobody could follow a row that comes from further away. */
const FURTHEST_GLIDE = 600;

/** How far a row still is from its place after others have come before it or gone. */
export function useGlide(row: RefObject<View | null>, index: number): Animated.Value | undefined {
  const [wayToGo, setWayToGo] = useState<Animated.Value>();
  const placed = useRef(index);
  // While this is drawn, the row still stands where it was.
  const before = placed.current === index ? undefined : row.current?.offsetTop;
  useLayoutEffect(() => {
    placed.current = index;
    const now = row.current?.offsetTop;
    if (before === undefined || now === undefined || motion.isReduced()) return;
    if (Math.abs(before - now) <= FURTHEST_GLIDE) setWayToGo(new Animated.Value(before - now));
  }, [row, index, before]);
  useEffect(() => {
    if (!wayToGo) return;
    const glide = glideTo(wayToGo, {
      toValue: 0,
      duration: GLIDES_FOR_MS,
      useNativeDriver: true,
    });
    glide.start();
    return () => glide.stop();
  }, [wayToGo]);
  return wayToGo;
}
