/**
 * The words of a question for leave, which scroll where they are many. Nobody agrees to what was never in
 * sight, so the card asks here before a yes counts.
 */
import {
  createContext,
  type ReactNode,
  type Ref,
  type RefObject,
  useContext,
  useImperativeHandle,
  useRef,
  useState,
} from "react";
import {
  Keyboard,
  type NativeScrollEvent,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
} from "react-native";
import { motion } from "@/platform/motion";
import { isReadAloud } from "@/platform/reading";

/** Where messages can be seen. What is scrolled beyond its edge is out of sight. */
export const MessagesFrame = createContext<RefObject<View | null> | undefined>(undefined);

export interface WordsInFull {
  /** Whether the first of the words that show now were in sight, too. */
  isInSight: () => boolean;
  /** Shows the next words. False when there are none that were not in sight yet. */
  readOn: () => boolean;
}

const MOST_OF_WINDOW = 0.4;
/** What stands above and below the words: the chat's header and composer, and the buttons. */
const BESIDE_WORDS = 320;
const LEAST_HEIGHT = 80;
/** The last line that was read shows once more. */
const OVERLAP = 24;
const SLIGHT = 8;

interface Props {
  ref: Ref<WordsInFull>;
  children: ReactNode;
}

export function ReadInFull({ ref, children }: Props) {
  const frame = useContext(MessagesFrame);
  const box = useRef<View>(null);
  const view = useRef<ScrollView>(null);
  const { current: words } = useRef({ height: 0, seen: 0, hasBegun: false });
  const { height } = useWindowDimensions();
  // Bots often ask while somebody still writes. Nothing changes its size when the keyboard goes.
  const [keyboardHeight] = useState(() => Keyboard.metrics?.()?.height ?? 0);
  const room = height - keyboardHeight - BESIDE_WORDS;
  const maxHeight = Math.max(LEAST_HEIGHT, Math.min(height * MOST_OF_WINDOW, room));

  const see = (end: number) => {
    words.seen = Math.max(words.seen, end);
  };
  useImperativeHandle(ref, () => ({
    isInSight() {
      if (!frame?.current || isReadAloud()) return true;
      frame.current.measureInWindow((_left, edge, _width, height) =>
        box.current?.measureInWindow((_boxLeft, top) => {
          if (top >= edge - SLIGHT && top < edge + height) words.hasBegun = true;
        }),
      );
      return words.hasBegun;
    },
    readOn() {
      if (words.seen >= words.height - SLIGHT || isReadAloud()) return false;
      words.hasBegun = false;
      view.current?.scrollTo({ y: words.seen - OVERLAP, animated: !motion.isReduced() });
      return true;
    },
  }));
  return (
    <View ref={box} collapsable={false}>
      <ScrollView
        ref={view}
        nestedScrollEnabled
        persistentScrollbar
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={16}
        onLayout={({ nativeEvent }) => see(nativeEvent.layout.height)}
        onContentSizeChange={(_, all) => {
          words.height = all;
        }}
        onScroll={({ nativeEvent }) => see(endInSight(nativeEvent))}
        style={[styles.words, { maxHeight }]}
        contentContainerStyle={styles.lines}
      >
        {children}
      </ScrollView>
    </View>
  );
}

const endInSight = ({ contentOffset, layoutMeasurement }: NativeScrollEvent) =>
  contentOffset.y + layoutMeasurement.height;

const styles = StyleSheet.create({
  words: { flexGrow: 0 },
  lines: { gap: 8 },
});
