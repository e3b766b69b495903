/** What a row of the inbox stands in. It tells where the row is, and lets it glide elsewhere. */
import { useLayoutEffect, useRef } from "react";
import { Animated, type CellRendererProps, type View } from "react-native";
import { useGlide } from "@/ui/layout/useGlide";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { createHomeStyles } from "./homeStyles";
import type { InboxItem } from "./inboxItems";
import type { JumpTracker } from "./JumpTracker";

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
