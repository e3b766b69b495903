/** Content that may be wider than a message. It scrolls only when it is. */
import { type ReactNode, useState } from "react";
import {
  Animated,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  ScrollView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";
import { SidewaysBar } from "./SidewaysBar";

interface Props {
  children: ReactNode;
  /** Measured when it is not given. */
  contentWidth?: number;
  onViewportWidth?: (width: number) => void;
  onScroll?: (event: NativeSyntheticEvent<NativeScrollEvent>) => void;
  style?: StyleProp<ViewStyle>;
}

const SCROLL_REPORT_MS = 16;

export function SidewaysScrollView(props: Props) {
  const { children, contentWidth, onViewportWidth, onScroll, style } = props;
  const [viewport, setViewport] = useState(0);
  const [measured, setMeasured] = useState(0);
  const [pushed] = useState(() => new Animated.Value(0));
  const width = contentWidth ?? measured;
  const scrolls = viewport > 0 && width > viewport;
  return (
    <View
      // What grows word by word widens its message as far as there is room.
      style={[styles.viewport, scrolls && { width }]}
      onLayout={({ nativeEvent }) => {
        const width = Math.round(nativeEvent.layout.width);
        setViewport(width);
        onViewportWidth?.(width);
      }}
    >
      <ScrollView
        horizontal
        nestedScrollEnabled
        directionalLockEnabled
        keyboardShouldPersistTaps="handled"
        scrollEnabled={scrolls}
        showsHorizontalScrollIndicator={scrolls}
        persistentScrollbar={scrolls}
        showsVerticalScrollIndicator={false}
        scrollEventThrottle={SCROLL_REPORT_MS}
        onScroll={(event) => {
          pushed.setValue(event.nativeEvent.contentOffset.x);
          onScroll?.(event);
        }}
        onContentSizeChange={setMeasured}
        style={[style, viewport > 0 ? { width: viewport, flexGrow: 0 } : styles.unmeasured]}
        contentContainerStyle={styles.content}
      >
        <View style={contentWidth === undefined ? styles.grown : { width: contentWidth }}>
          {children}
        </View>
      </ScrollView>
      {scrolls && <SidewaysBar pushed={pushed} viewport={viewport} content={width} />}
    </View>
  );
}

const styles = StyleSheet.create({
  viewport: { flexDirection: "row", flexGrow: 1, flexShrink: 1, minWidth: 0, maxWidth: "100%" },
  unmeasured: { flexGrow: 1, flexShrink: 1 },
  content: { flexGrow: 1 },
  grown: { flexGrow: 1 },
});
