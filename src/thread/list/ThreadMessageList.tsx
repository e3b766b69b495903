/**
 * The messages of a chat: the newest ones from the bottom up, or, after a jump, the page around
 * the message that was asked for.
 */
import { type ReactElement, useCallback, useEffect, useRef } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import { aroundCards } from "@/messages/cards/oneAnswer";
import { MessagesFrame } from "@/messages/cards/ReadInFull";
import { readAsSeen } from "@/platform/reading";
import { isDurableMessage } from "@/shared/live/liveMessages";
import { LoadingIndicator } from "@/ui/layout/LoadState";
import { steadyRows } from "@/ui/layout/steadyRows";
import type { ListedItem } from "./callRows";
import { useDragHandlers } from "./dragHandlers";
import { useRowsAtOnce, useRowsKept, WINDOW_SCREENS } from "./drawnAtOnce";
import { JumpToLatestButton } from "./JumpToLatestButton";
import type { MessageListProps } from "./listProps";
import { PinnedPage } from "./PinnedPage";
import { NO_ROW_KEYS, nextRowKeys, rowKey } from "./rowKeys";
import { useReadersPlace } from "./useReadersPlace";

const BELOW_NEWEST = 16;

export function ThreadMessageList(props: MessageListProps) {
  const { scroll, headerClearance, showLatest } = props;
  const { showPinnedPage, behavior, state } = scroll;
  const toLatest = () => (showPinnedPage ? showLatest() : scroll.follow(behavior.jumpToLatest()));
  const frame = useRef<View>(null);
  return (
    <View
      ref={frame}
      collapsable={false}
      {...aroundCards}
      style={[styles.frame, { minHeight: headerClearance.minHeight }]}
    >
      {/* Under the list, which may hold what was written meanwhile. */}
      {props.isLoading && (
        <View style={styles.loading}>
          <LoadingIndicator />
        </View>
      )}
      <MessagesFrame value={frame}>
        {showPinnedPage ? (
          <PinnedPage key={scroll.pinnedTarget?.jump} {...props} />
        ) : (
          <LiveList {...props} />
        )}
      </MessagesFrame>
      {(showPinnedPage || state.detached) && (
        <JumpToLatestButton unread={state.unread} onPress={toLatest} />
      )}
    </View>
  );
}

/** Upside down, so that it begins at the newest message and offset 0 is always there. */
function LiveList(props: MessageListProps) {
  const { scroll, liveItems, renderItem } = props;
  const items = withUnsent(liveItems, props.failedSendBubbles);
  const keys = useRef(NO_ROW_KEYS);
  keys.current = nextRowKeys(keys.current, props.visibleMessages);
  const itemKey = (item: ListItem) =>
    item.kind === "message" ? rowKey(keys.current, item.message.id) : item.key;
  const place = useReadersPlace({
    list: scroll.list,
    items,
    isGrowing,
    isReading: scroll.state.detached,
    handlers: useDragHandlers(scroll.liveListHandlers),
  });
  const drawItem = useCallback(
    ({ item }: { item: ListItem }) => (item.kind === "unsent" ? item.bubble : renderItem(item)),
    [renderItem],
  );
  useEffect(() => readAsSeen(scroll.list.current), [scroll.list]);
  const rowsAtOnce = useRowsAtOnce(items);
  const rowsKept = useRowsKept(items);
  const belowNewest = (
    <View onLayout={() => scroll.performScroll(scroll.behavior.onLayout())}>
      {props.errorNotice}
      {props.workingFooter}
    </View>
  );
  return (
    <FlatList
      ref={scroll.list}
      inverted
      data={items}
      keyExtractor={itemKey}
      renderItem={drawItem}
      ListHeaderComponent={belowNewest}
      ListFooterComponent={props.loadEarlierControl}
      contentContainerStyle={{
        paddingTop: BELOW_NEWEST + props.bottomInset,
        paddingBottom: props.headerClearance.padding,
      }}
      keyboardDismissMode="on-drag"
      // Also for sheets that cards open: else their first press would only close the keyboard.
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={16}
      // The first rows are never taken away.
      initialNumToRender={Math.max(rowsAtOnce, rowsKept)}
      maxToRenderPerBatch={rowsAtOnce}
      windowSize={WINDOW_SCREENS}
      // Android looks for the row to hold in place among those that it hasn't clipped.
      removeClippedSubviews={false}
      {...steadyRows}
      {...place}
    />
  );
}

type ListItem = ListedItem | { kind: "unsent"; key: string; bubble: ReactElement };

const isGrowing = (item: ListItem) => item.kind === "message" && !isDurableMessage(item.message);

function withUnsent(items: ListedItem[], bubbles: readonly ReactElement[]): ListItem[] {
  if (bubbles.length === 0) return items;
  const unsent = bubbles.map((bubble) => ({
    kind: "unsent" as const,
    key: `unsent:${bubble.key}`,
    bubble,
  }));
  return [...unsent.reverse(), ...items];
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  loading: { ...StyleSheet.absoluteFill, justifyContent: "center" },
});
