/** Changes its height gently when its content does. Whatever stands around it would jump otherwise. */
import { Children, type ReactNode, useRef, useState } from "react";
import {
  Animated,
  type LayoutChangeEvent,
  type StyleProp,
  View,
  type ViewStyle,
} from "react-native";
import { motion } from "@/platform/motion";
import { glideTo } from "./glideTo";

/** Whole groups come and go here, and the eye has to follow what they push on. */
const DURATION_MS = 400;

interface Props {
  /** For what somebody writes, or has just asked for: it would show late. */
  growsAtOnce?: boolean;
  /** Comes into what stands already, and opens from nothing. */
  isLate?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

export function GentleHeight({ growsAtOnce = false, isLate = false, style, children }: Props) {
  // What is there from the start just stands there.
  const [room, setRoom] = useState(() =>
    isLate || Children.toArray(children).length === 0 ? new Animated.Value(0) : undefined,
  );
  const height = useRef(0);
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height: toValue } = nativeEvent.layout;
    // So a browser calls what another page covers.
    if (width === 0) return;
    const isSudden = motion.isReduced() || (growsAtOnce && toValue > height.current);
    height.current = toValue;
    if (!room) return setRoom(new Animated.Value(toValue));
    const duration = isSudden ? 0 : DURATION_MS;
    glideTo(room, { toValue, duration, useNativeDriver: false }).start();
  };
  return (
    <Animated.View style={growsAtOnce ? { minHeight: room } : { height: room, overflow: "hidden" }}>
      <View onLayout={onLayout} style={style}>
        {children}
      </View>
    </Animated.View>
  );
}
