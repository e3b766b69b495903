/** Takes the long press and the double tap anywhere on a message. */
import { type ReactNode, useState } from "react";
import { type GestureResponderEvent, Pressable, StyleSheet } from "react-native";
import { createDoubleTapDetector } from "./doubleTap";

interface SurfaceProps {
  /** Only for a surface that fills its row. Others are as wide as the bubble. */
  width: number | undefined;
  onLongPress: (event: GestureResponderEvent) => void;
  onDoubleTap: (() => void) | undefined;
  children: ReactNode;
}

const pointOf = ({ nativeEvent, timeStamp }: GestureResponderEvent) => ({
  x: nativeEvent.pageX,
  y: nativeEvent.pageY,
  // In a browser a release is a click, which has its time elsewhere.
  time: nativeEvent.timestamp ?? timeStamp,
});

export function PressSurface({ width, onLongPress, onDoubleTap, children }: SurfaceProps) {
  const [taps] = useState(createDoubleTapDetector);
  const tapHandlers = onDoubleTap && {
    onPressIn: (event: GestureResponderEvent) => taps.start(pointOf(event)),
    onTouchMove: (event: GestureResponderEvent) => void taps.move(pointOf(event)),
    onTouchCancel: taps.cancel,
    onPress: (event: GestureResponderEvent) => {
      if (taps.end(pointOf(event))) onDoubleTap();
    },
  };
  return (
    <Pressable
      accessible={false}
      tabIndex={-1}
      android_disableSound
      onLongPress={onLongPress}
      {...tapHandlers}
      style={[styles.surface, { width }]}
    >
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({ surface: { maxWidth: "100%", cursor: "auto" } });
