/** What stands below the newest message. While something above is being decided, its room stays. */
import { type ReactNode, useEffect, useRef, useState } from "react";
import { Animated } from "react-native";
import { motion } from "@/platform/motion";
import { glideTo } from "@/ui/layout/glideTo";

const CLOSES_IN_MS = 250;

interface Props {
  isHeld: boolean;
  /** Room that is wanted besides, while it is held. */
  least: number;
  onLayout: (height: number) => void;
  children: ReactNode;
}

export function BelowNewest({ isHeld, least, onLayout, children }: Props) {
  const tallest = useRef(0);
  if (isHeld) tallest.current = Math.max(tallest.current, least);
  const kept = tallest.current;
  const [closing] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (isHeld) return closing.setValue(kept);
    const duration = motion.isReduced() ? 0 : CLOSES_IN_MS;
    const glide = glideTo(closing, { toValue: 0, duration, useNativeDriver: false });
    glide.start();
    return () => glide.stop();
  }, [isHeld, kept, closing]);
  return (
    <Animated.View
      onLayout={({ nativeEvent }) => {
        const { height } = nativeEvent.layout;
        tallest.current = isHeld ? Math.max(tallest.current, height) : height;
        onLayout(height);
      }}
      style={{ minHeight: isHeld ? kept : closing }}
    >
      {children}
    </Animated.View>
  );
}
