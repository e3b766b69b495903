/**
 * Takes the long press and the double tap anywhere on a message. In a browser the keyboard reaches
 * it too, and Enter does what a long press does.
 */
import { type ReactNode, useCallback, useRef, useState } from "react";
import { type GestureResponderEvent, Pressable, StyleSheet, type View } from "react-native";
import { LongPressContext } from "../markdown/contexts";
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

/** A key has no place on the screen, and in a browser the event is the document's own. */
const isFromKey = ({ nativeEvent }: Partial<GestureResponderEvent>) =>
  nativeEvent?.pageX === undefined;

export function PressSurface({ width, onLongPress, onDoubleTap, children }: SurfaceProps) {
  const box = useRef<View>(null);
  const [taps] = useState(createDoubleTapDetector);
  const latest = useRef(onLongPress);
  latest.current = onLongPress;
  // Always the same, or each word of a growing answer would draw all its links again.
  const longPress = useCallback((event: GestureResponderEvent) => latest.current(event), []);
  const tapHandlers = onDoubleTap && {
    onPressIn: (event: GestureResponderEvent) => taps.start(pointOf(event)),
    onTouchMove: (event: GestureResponderEvent) => void taps.move(pointOf(event)),
    onTouchCancel: taps.cancel,
  };
  const press = (event: GestureResponderEvent) => {
    if (!isFromKey(event)) {
      if (onDoubleTap && taps.end(pointOf(event))) onDoubleTap();
      return;
    }
    box.current?.measureInWindow((x, y, boxWidth, height) => {
      const nativeEvent = { pageX: x + boxWidth / 2, pageY: y + height / 2 };
      onLongPress({ nativeEvent } as GestureResponderEvent);
    });
  };
  return (
    <Pressable
      ref={box}
      accessible={false}
      // Android would read the texts within as its own, and then each of them again.
      importantForAccessibility="no"
      focusable={false}
      android_disableSound
      onPress={press}
      onLongPress={(event) => !isFromKey(event) && onLongPress(event)}
      {...tapHandlers}
      style={[styles.surface, { width }]}
    >
      <LongPressContext value={longPress}>{children}</LongPressContext>
    </Pressable>
  );
}

const styles = StyleSheet.create({ surface: { maxWidth: "100%", cursor: "auto" } });
