/** What a row of the inbox stands in. It tells where that is, and glides when it is another place. */
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from "react";
import { Animated, type CellRendererProps, type View } from "react-native";
import { motion } from "@/platform/motion";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { createHomeStyles } from "./homeStyles";
import type { InboxItem } from "./inboxItems";
import type { JumpTracker } from "./JumpTracker";

const GLIDES_FOR_MS = 250;
/** Nobody could follow a row that comes from further away. */
const FURTHEST_GLIDE = 600;

export function inboxCell(tracker: JumpTracker) {
  return function InboxCell(props: CellRendererProps<InboxItem>) {
    const { cellKey, index, item, onLayout, style, ...view } = props;
    const { cell } = useThemedStyles(createHomeStyles);
    const ref = useRef<View>(null);
    const wayToGo = useGlide(ref, index);
    // A browser reports a new size, but not that a row has only moved.
    useLayoutEffect(() => {
      ref.current?.measure((_x, y, _width, height) => tracker.measured(cellKey, { y, height }));
    }, [cellKey, index]);
    return (
      <Animated.View
        {...view}
        ref={ref}
        style={[style, cell, wayToGo && { transform: [{ translateY: wayToGo }] }]}
        onLayout={(event) => {
          onLayout?.(event);
          const { y, height } = event.nativeEvent.layout;
          tracker.measured(cellKey, { y, height });
        }}
      />
    );
  };
}

/** How far a row still is from its place after others have come before it or gone. */
function useGlide(row: RefObject<View | null>, index: number): Animated.Value | undefined {
  const [wayToGo, setWayToGo] = useState<Animated.Value>();
  const placed = useRef(index);
  // While this is drawn, the row still stands where it was.
  const before = placed.current === index ? undefined : row.current?.offsetTop;
  useLayoutEffect(() => {
    placed.current = index;
    const now = row.current?.offsetTop;
    if (before === undefined || now === undefined || motion.isReduced()) return;
    if (Math.abs(before - now) <= FURTHEST_GLIDE) setWayToGo(new Animated.Value(before - now));
  }, [row, index]);
  useEffect(() => {
    if (!wayToGo) return;
    const glide = Animated.timing(wayToGo, {
      toValue: 0,
      duration: GLIDES_FOR_MS,
      useNativeDriver: true,
    });
    glide.start();
    return () => glide.stop();
  }, [wayToGo]);
  return wayToGo;
}
