/** Pills at the edges of the inbox that lead to what is unread or waits beyond them. */
import { type RefObject, useEffect, useLayoutEffect, useMemo, useRef, useState } from "react";
import { type FlatList, type FlatListProps, Pressable, StyleSheet, Text } from "react-native";
import Animated, { FadeIn, FadeOut } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useRetained } from "@/client/screen/useRetained";
import { useStore } from "@/client/screen/useStore";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useReducedMotion } from "@/ui/theme/useReducedMotion";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import { inboxCell } from "./inboxCell";
import { type InboxItem, inboxItemKey, inboxSignal } from "./inboxItems";
import { JumpTracker } from "./JumpTracker";
import {
  type JumpDirection,
  type JumpTarget,
  offscreenUnreads,
  PILL_GAP,
  UNREAD_JUMP_PILL_HEIGHT,
} from "./jumpLayout";

/** Follows a list, which has to be given `listProps`. */
export function useJumpTracker(listRef: RefObject<FlatList<InboxItem> | null>) {
  const [tracked] = useState(() => {
    const tracker = new JumpTracker((offset, animated) =>
      listRef.current?.scrollToOffset({ offset, animated }),
    );
    return { tracker, listProps: trackedListProps(tracker) };
  });
  return tracked;
}

interface UnreadJumpPillsProps {
  items: readonly InboxItem[];
  tracker: JumpTracker;
  isHidden: boolean;
}

/** Each row that comes into view draws the pills again, and nothing else. */
export function UnreadJumpPills({ items, tracker, isHidden }: UnreadJumpPillsProps) {
  const { bottom: bottomInset } = useSafeAreaInsets();
  // Most changes of the inbox leave the pills as they are.
  const { signals, keys } = useRetained(
    useMemo(() => ({ signals: items.map(inboxSignal), keys: items.map(inboxItemKey) }), [items]),
  );
  useLayoutEffect(() => {
    tracker.bottomInset = bottomInset;
    tracker.setKeys(keys);
  }, [tracker, keys, bottomInset]);

  const range = useStore(tracker.range);
  const targets = useMemo(() => range && offscreenUnreads(signals, range), [signals, range]);
  // A pill that is there from the start doesn't come in with a movement.
  const hadRange = useRef(false);
  useEffect(() => {
    hadRange.current ||= range !== undefined;
  }, [range]);

  if (isHidden) return null;
  const pill = (direction: JumpDirection) => {
    const target = targets?.[direction];
    return (
      target && (
        <PillLayer
          key={direction}
          direction={direction}
          inset={direction === "below" ? bottomInset : 0}
          fadesIn={hadRange.current}
        >
          <UnreadJumpPill
            direction={direction}
            label={pillLabel(target)}
            onPress={() => tracker.jumpTo(target.index, direction)}
          />
        </PillLayer>
      )
    );
  };
  return (
    <>
      {pill("above")}
      {pill("below")}
    </>
  );
}

type TrackedProps = Pick<
  FlatListProps<InboxItem>,
  | "CellRendererComponent"
  | "onContentSizeChange"
  | "onLayout"
  | "onScroll"
  | "onScrollBeginDrag"
  | "scrollEventThrottle"
>;

function trackedListProps(tracker: JumpTracker): TrackedProps {
  return {
    scrollEventThrottle: 16,
    onScroll: ({ nativeEvent: { contentOffset, layoutMeasurement, contentSize } }) =>
      tracker.scrolled({
        offset: contentOffset.y,
        viewportHeight: layoutMeasurement.height,
        contentHeight: contentSize.height,
      }),
    onScrollBeginDrag: () => tracker.cancelJump(),
    onLayout: ({ nativeEvent }) => tracker.scrolled({ viewportHeight: nativeEvent.layout.height }),
    onContentSizeChange: (_, contentHeight) => tracker.scrolled({ contentHeight }),
    CellRendererComponent: inboxCell(tracker),
  };
}

function pillLabel({ kind, count }: JumpTarget): string {
  if (kind === "unread") return count === 1 ? t("1 unread") : t("{count} unread", { count });
  return count === 1 ? t("Needs attention") : t("{count} need attention", { count });
}

interface LayerProps {
  direction: JumpDirection;
  inset: number;
  fadesIn: boolean;
  children: React.ReactNode;
}

function PillLayer({ direction, inset, fadesIn, children }: LayerProps) {
  const isStill = useReducedMotion();
  const edge = direction === "above" ? "top" : "bottom";
  return (
    <Animated.View
      testID={`home-unread-pill-${direction}`}
      entering={fadesIn && !isStill ? FadeIn.duration(180) : undefined}
      exiting={isStill ? undefined : FadeOut.duration(160)}
      style={[styles.layer, { [edge]: inset + PILL_GAP }]}
    >
      {children}
    </Animated.View>
  );
}

interface PillProps {
  direction: JumpDirection;
  label: string;
  onPress: () => void;
}

function UnreadJumpPill({ direction, label, onPress }: PillProps) {
  const { t } = useI18n();
  const { unread, chatUserForeground: color } = useMobileTokens();
  const isAbove = direction === "above";
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={isAbove ? t("{label}, above", { label }) : t("{label}, below", { label })}
      hitSlop={4}
      onPress={onPress}
      style={({ pressed }) => [styles.pill, { backgroundColor: unread }, pressed && styles.pressed]}
    >
      <NativeSymbol android={isAbove ? "chevron-up" : "chevron-down"} size={16} color={color} />
      <Text style={[styles.label, { color }]}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  layer: {
    position: "absolute",
    left: 0,
    right: 0,
    alignItems: "center",
    pointerEvents: "box-none",
  },
  pill: {
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    height: UNREAD_JUMP_PILL_HEIGHT,
    borderRadius: UNREAD_JUMP_PILL_HEIGHT / 2,
    paddingStart: 12,
    paddingEnd: 14,
    boxShadow: "0 2px 6px rgba(0, 0, 0, 0.22)",
  },
  pressed: { opacity: 0.7 },
  label: { ...typeScale.secondary, fontWeight: fontWeight.medium },
});
