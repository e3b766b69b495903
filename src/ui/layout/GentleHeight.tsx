/** Comes down gently when its content becomes lower. Whatever stands around it would jump otherwise. */
import { type ReactNode, useRef, useState } from "react";
import {
  Animated,
  type LayoutChangeEvent,
  type StyleProp,
  View,
  type ViewStyle,
} from "react-native";
import { motion } from "@/platform/motion";

const DURATION_MS = 250;

interface Props {
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

export function GentleHeight({ style, children }: Props) {
  const [lowest] = useState(() => new Animated.Value(0));
  const height = useRef(0);
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const toValue = nativeEvent.layout.height;
    const shrinks = toValue < height.current && !motion.isReduced();
    height.current = toValue;
    const duration = shrinks ? DURATION_MS : 0;
    Animated.timing(lowest, { toValue, duration, useNativeDriver: false }).start();
  };
  return (
    <Animated.View style={{ minHeight: lowest }}>
      <View onLayout={onLayout} style={style}>
        {children}
      </View>
    </Animated.View>
  );
}
