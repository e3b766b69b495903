/** Becomes lower gently when its content does. Whatever stands around it would jump otherwise. */
import { type ReactNode, useRef, useState } from "react";
import {
  Animated,
  type LayoutChangeEvent,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";
import { motion } from "@/platform/motion";

const DURATION_MS = 250;
/** Whole groups come and go here, and the eye has to follow what they push on. */
const GROWING_DURATION_MS = 400;

interface Props {
  /** Becomes higher as gently. Not for what somebody writes in: a new line would show late. */
  grows?: boolean;
  /** Comes into what stands already, and opens from nothing. */
  isLate?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

export function GentleHeight({ grows = false, isLate = false, style, children }: Props) {
  // What is there from the start just stands there.
  const [room, setRoom] = useState(() => (isLate ? new Animated.Value(0) : undefined));
  const height = useRef(0);
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height: toValue } = nativeEvent.layout;
    // So a browser calls what another page covers.
    if (width === 0) return;
    const isGentle = (grows || toValue < height.current) && !motion.isReduced();
    height.current = toValue;
    if (!room) return setRoom(new Animated.Value(toValue));
    const gentle = grows ? GROWING_DURATION_MS : DURATION_MS;
    const duration = isGentle ? gentle : 0;
    Animated.timing(room, { toValue, duration, useNativeDriver: false }).start();
  };
  const held = room && (grows ? { height: room } : { minHeight: room });
  return (
    <Animated.View style={[grows && styles.clipped, held]}>
      <View onLayout={onLayout} style={style}>
        {children}
      </View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ clipped: { overflow: "hidden" } });
