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
    const { wayToGo, noteTop } = useGlide(ref, index);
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
          noteTop(y);
          tracker.measured(cellKey, { y, height });
        }}
      />
    );
  };
}

/** How far a row still is from its place after others have come before it or gone. */
function useGlide(row: RefObject<View | null>, index: number) {
  const last = useRef<{ index: number; top: number }>(undefined);
  const [wayToGo, setWayToGo] = useState<Animated.Value>();
  useLayoutEffect(() => {
    const top = row.current?.offsetTop;
    if (top === undefined) return;
    const way = last.current && last.current.index !== index ? last.current.top - top : 0;
    last.current = { index, top };
    if (way === 0 || Math.abs(way) > FURTHEST_GLIDE || motion.isReduced()) return;
    setWayToGo(new Animated.Value(way));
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
  const noteTop = (top: number) => {
    if (last.current) last.current.top = top;
  };
  return { wayToGo, noteTop };
}
