/**
 * The messages of a chat: the newest ones from the bottom up, or, after a jump, the page around
 * the message that was asked for.
 */
import { type ReactElement, useCallback, useEffect, useRef } from "react";
import { FlatList, StyleSheet, useWindowDimensions, View } from "react-native";
import { useStore } from "@/client/screen/useStore";
import { heldQuestions } from "@/messages/cards/steadyButtons";
import { readAsSeen } from "@/platform/reading";
import { isDurableMessage } from "@/shared/live/liveMessages";
import { steadyRows } from "@/ui/layout/steadyRows";
import type { ThreadListScroll } from "../types";
import { BelowNewest } from "./BelowNewest";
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
  return (
    <View style={[styles.frame, { minHeight: headerClearance.minHeight }]}>
      {showPinnedPage ? (
        <PinnedPage key={scroll.pinnedTarget?.jump} {...props} />
      ) : (
        <LiveList {...props} />
      )}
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
  const heldRow = useHeldRow(items, scroll);
  const isHeld = heldRow !== undefined;
  const { height } = useWindowDimensions();
  const place = useReadersPlace({
    list: scroll.list,
    items,
    isGrowing,
    heldRow,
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
    <BelowNewest
      isHeld={isHeld}
      // The answer to an own message can be read there, and moves nothing above.
      least={isOwn(items[0]) ? height * ROOM_FOR_ANSWER : 0}
      onLayout={(room) => scroll.performScroll(scroll.behavior.onLayoutBelow(room))}
    >
      {props.errorNotice}
      {props.workingFooter}
    </BelowNewest>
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
        // A short chat could not leave out of sight what comes below.
        ...(isHeld && { minHeight: height * 2 }),
      }}
      keyboardDismissMode="on-drag"
      // Also for the sheets that cards open: else their first press would only close the keyboard.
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

/** The newest question whose buttons must stay where they are. */
function useHeldRow(items: readonly ListItem[], { behavior, follow }: ThreadListScroll) {
  const held = useStore(heldQuestions);
  const at = held.size > 0 ? items.findIndex((item) => held.get(messageIdOf(item) ?? "")) : -1;
  const heldId = items[at] && messageIdOf(items[at]);
  useEffect(() => {
    if (heldId === undefined) return;
    follow(behavior.hold(heldId));
    return () => follow(behavior.release(!heldQuestions.get().has(heldId)));
  }, [heldId, behavior, follow]);
  return heldId === undefined ? undefined : at;
}

/** Of the window's height. */
const ROOM_FOR_ANSWER = 0.25;

const isOwn = (item: ListItem | undefined) =>
  item?.kind === "unsent" || (item?.kind === "message" && item.message.role === "user");

const messageIdOf = (item: ListItem) => (item.kind === "message" ? item.message.id : undefined);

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
});
