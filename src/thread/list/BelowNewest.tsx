/** What stands below the newest message. While something above is being decided, its room stays. */
import { type ReactNode, useEffect, useRef, useState } from "react";
import { Animated, type LayoutChangeEvent } from "react-native";
import { motion } from "@/platform/motion";
import { glideTo } from "@/ui/layout/glideTo";

const CLOSES_IN_MS = 250;

interface Props {
  isHeld: boolean;
  onLayout: () => void;
  children: ReactNode;
}

export function BelowNewest({ isHeld, onLayout, children }: Props) {
  const [room] = useState(() => new Animated.Value(0));
  const tallest = useRef(0);
  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    const { height } = nativeEvent.layout;
    tallest.current = isHeld ? Math.max(tallest.current, height) : height;
    if (isHeld) room.setValue(tallest.current);
    onLayout();
  };
  useEffect(() => {
    if (isHeld) return room.setValue(tallest.current);
    const duration = motion.isReduced() ? 0 : CLOSES_IN_MS;
    const closing = glideTo(room, { toValue: 0, duration, useNativeDriver: false });
    closing.start();
    return () => closing.stop();
  }, [isHeld, room]);
  return (
    <Animated.View onLayout={measure} style={{ minHeight: room }}>
      {children}
    </Animated.View>
  );
}
