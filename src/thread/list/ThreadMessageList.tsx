/**
 * The messages of a chat: the newest ones from the bottom up, or, after a jump, the page around
 * the message that was asked for.
 */
import { type ReactElement, type ReactNode, useCallback, useEffect, useRef } from "react";
import {
  ActivityIndicator,
  FlatList,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
} from "react-native";
import { useStore } from "@/client/screen/useStore";
import { blockText } from "@/client/thread/messageText";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { heldQuestions } from "@/messages/cards/steadyButtons";
import { rowsInUse } from "@/messages/row/rowsInUse";
import { readAsSeen } from "@/platform/reading";
import { isDurableMessage } from "@/shared/live/liveMessages";
import { threadWindowMessages } from "@/shared/thread/historyWindow";
import { steadyRows } from "@/ui/layout/steadyRows";
import { useMobileTokens } from "@/ui/theme/useTheme";
import type { PinnedListHandlers, ThreadListScroll } from "../types";
import { BelowNewest } from "./BelowNewest";
import type { ListedItem } from "./callRows";
import { useDragHandlers } from "./dragHandlers";
import { JumpToLatestButton } from "./JumpToLatestButton";
import { NO_ROW_KEYS, nextRowKeys, rowKey } from "./rowKeys";
import { useReadersPlace } from "./useReadersPlace";
import type { RenderMessageRow } from "./useThreadRows";

const BELOW_NEWEST = 16;
const BELOW_PINNED_PAGE = 72;

interface MessageListProps {
  scroll: ThreadListScroll;
  pinnedListHandlers: PinnedListHandlers;
  headerClearance: { padding: number; anchor: number; minHeight: number };
  bottomInset: number;
  visibleMessages: ThreadMessage[];
  liveItems: ListedItem[];
  renderItem: (item: ListedItem) => ReactElement;
  renderMessageRow: RenderMessageRow;
  loadEarlierControl: ReactElement | null;
  failedSendBubbles: readonly ReactElement[];
  errorNotice: ReactNode;
  workingFooter: ReactNode;
  loadingNewer: boolean;
  showLatest: () => void;
}

export function ThreadMessageList(props: MessageListProps) {
  const { scroll, headerClearance, showLatest } = props;
  const { showPinnedPage, behavior, state } = scroll;
  const toLatest = () => (showPinnedPage ? showLatest() : scroll.follow(behavior.jumpToLatest()));
  return (
    <View style={[styles.frame, { minHeight: headerClearance.minHeight }]}>
      {showPinnedPage ? <PinnedPage {...props} /> : <LiveList {...props} />}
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

/** Two screens of rows on either side. The list's own ten would keep hundreds of them. */
const WINDOW_SCREENS = 4;

const USUAL_ROWS = 10;

/**
 * No more than fill the screen. The usual ten would be many screens of long answers, and a phone would
 * draw them all, and keep them. The list itself adds what is near.
 */
function useRowsAtOnce(items: readonly ListItem[]): number {
  const { height } = useWindowDimensions();
  return Math.min(USUAL_ROWS, rowsToFill(height, items));
}

/** They are all drawn at once, and a phone would stand still for more. */
const MOST_KEPT = 50;

/** How many rows there are from the newest to the last that is in use. */
function useRowsKept(items: readonly ListItem[]): number {
  const inUse = useStore(rowsInUse);
  const isInUse = (item: ListItem) => item.kind === "message" && inUse.has(item.message.id);
  const kept = items.findLastIndex(isInUse) + 1;
  return kept <= MOST_KEPT ? kept : 0;
}

const SHORTEST_ROW = 54;
const LINE = 22;
const LONGEST_LINE = 90;

/** How many rows surely fill the screen, from the newest up. */
function rowsToFill(height: number, items: readonly ListItem[]): number {
  let filled = 0;
  const last = items.findIndex((item) => {
    filled += SHORTEST_ROW;
    if (item.kind === "message") {
      filled += LINE * Math.floor(blockText(item.message).length / LONGEST_LINE);
    }
    return filled >= height;
  });
  return last < 0 ? Math.max(1, items.length) : last + 1;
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

function PinnedPage(props: MessageListProps) {
  const { scroll, visibleMessages, renderMessageRow, loadEarlierControl } = props;
  const { pinnedTarget, pinnedNewerCursor } = scroll;
  const handlers = useDragHandlers(props.pinnedListHandlers);
  const rows = threadWindowMessages(visibleMessages, pinnedNewerCursor);
  const hasJoined = pinnedNewerCursor === null;
  return (
    <ScrollView
      key={pinnedTarget?.jump}
      ref={scroll.pinnedList}
      contentContainerStyle={{
        paddingTop: props.headerClearance.padding,
        paddingBottom: BELOW_PINNED_PAGE,
      }}
      keyboardDismissMode="on-drag"
      keyboardShouldPersistTaps="handled"
      maintainVisibleContentPosition={{
        // The control above the rows stays at the top; it is the rows that keep their place.
        minIndexForVisible: loadEarlierControl ? 1 : 0,
      }}
      scrollEventThrottle={16}
      {...handlers}
    >
      {loadEarlierControl}
      {rows.map((message, index) => renderMessageRow(message, { index }))}
      {hasJoined && props.failedSendBubbles}
      {props.errorNotice}
      {hasJoined && props.workingFooter}
      {!hasJoined && props.loadingNewer && <LoadingNewer />}
    </ScrollView>
  );
}

function LoadingNewer() {
  return <ActivityIndicator color={useMobileTokens().mutedForeground} style={styles.loading} />;
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  loading: { marginVertical: 12 },
});
