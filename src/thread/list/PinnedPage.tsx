/** The page around a message that somebody jumped to. It begins there, as most readers stay. */
import { createContext, useCallback, useContext, useMemo } from "react";
import {
  ActivityIndicator,
  type CellRendererProps,
  FlatList,
  type LayoutChangeEvent,
  StyleSheet,
  View,
} from "react-native";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { ROW_GAP } from "@/messages/row/MessageRow";
import { threadWindowMessages } from "@/shared/thread/historyWindow";
import { steadyRows } from "@/ui/layout/steadyRows";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { useDragHandlers } from "./dragHandlers";
import { useRowsAtOnce, useRowsKept, WINDOW_SCREENS } from "./drawnAtOnce";
import type { MessageListProps } from "./listProps";
import { useRowsAbove } from "./useRowsAbove";

const BELOW_PAGE = 72;

interface Item {
  kind: "message";
  message: ThreadMessage;
}

export function PinnedPage(props: MessageListProps) {
  const { scroll, visibleMessages, renderMessageRow, pinnedListHandlers } = props;
  const { pinnedNewerCursor, pinnedTarget, jumpTarget, layoutJumpRow } = scroll;
  const hasJoined = pinnedNewerCursor === null;
  const messages = useMemo(
    () => threadWindowMessages(visibleMessages, pinnedNewerCursor),
    [visibleMessages, pinnedNewerCursor],
  );
  const above = useRowsAbove(messages, pinnedTarget?.messageId ?? jumpTarget);
  const { begin } = above;
  const items = useMemo(
    () => messages.slice(begin).map((message): Item => ({ kind: "message", message })),
    [messages, begin],
  );
  const rowsAtOnce = useRowsAtOnce(items);
  const rowsKept = useRowsKept(items);
  const drawItem = useCallback(
    ({ item }: { item: Item }) => renderMessageRow(item.message),
    [renderMessageRow],
  );
  const placeRow = useCallback<PlaceRow>(
    (id, y, index) => layoutJumpRow(id, y + ROW_GAP, index),
    [layoutJumpRow],
  );
  const handlers = useDragHandlers({
    ...pinnedListHandlers,
    onContentSizeChange(width, height) {
      pinnedListHandlers.onContentSizeChange(width, height);
      above.onContentSizeChange();
    },
    onScroll(event) {
      pinnedListHandlers.onScroll(event);
      above.onScrolledTo(event.nativeEvent.contentOffset.y);
    },
  });
  return (
    <PlaceRowContext value={placeRow}>
      <FlatList
        ref={scroll.pinnedList}
        data={items}
        keyExtractor={keyOf}
        renderItem={drawItem}
        CellRendererComponent={Cell}
        ListHeaderComponent={begin === 0 ? props.loadEarlierControl : null}
        ListFooterComponent={
          <>
            {hasJoined && props.failedSendBubbles}
            {props.errorNotice}
            {hasJoined && props.workingFooter}
            {!hasJoined && props.loadingNewer && <LoadingNewer />}
          </>
        }
        contentContainerStyle={{
          // A message that was jumped to belongs here.
          paddingTop: props.headerClearance.anchor - ROW_GAP,
          paddingBottom: BELOW_PAGE,
        }}
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="handled"
        // The control above the rows stays at the top; it is the rows that keep their place.
        maintainVisibleContentPosition={{ minIndexForVisible: 0 }}
        scrollEventThrottle={16}
        initialNumToRender={Math.max(above.drawn, rowsAtOnce, rowsKept)}
        maxToRenderPerBatch={rowsAtOnce}
        windowSize={WINDOW_SCREENS}
        // Android looks for the row to hold in place among those that it hasn't clipped.
        removeClippedSubviews={false}
        {...steadyRows}
        {...handlers}
      />
    </PlaceRowContext>
  );
}

const keyOf = ({ message }: Item) => message.id;

type PlaceRow = (messageId: string, y: number, index: number) => void;

const PlaceRowContext = createContext<PlaceRow>(() => {});

/** Tells where its row stands, so that a jump can place it. */
function Cell({ cellKey: _, item, index, onLayout, ...view }: CellRendererProps<Item>) {
  const placeRow = useContext(PlaceRowContext);
  const tell = (event: LayoutChangeEvent) => {
    onLayout?.(event);
    placeRow(item.message.id, event.nativeEvent.layout.y, index);
  };
  return <View {...view} onLayout={tell} />;
}

function LoadingNewer() {
  return <ActivityIndicator color={useMobileTokens().mutedForeground} style={styles.loading} />;
}

const styles = StyleSheet.create({ loading: { marginVertical: 12 } });
