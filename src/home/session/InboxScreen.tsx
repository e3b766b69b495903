/** Arranges the inbox: its header, the list of chats, and what floats above them. */
import { useGlobalSearchParams, useNavigation, usePathname } from "expo-router";
import { useCallback, useEffect, useMemo, useRef, useState, useSyncExternalStore } from "react";
import { FlatList, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { onFocusChange } from "@/client/screen/onFocusChange";
import { useStore } from "@/client/screen/useStore";
import { useToday } from "@/client/screen/useToday";
import { useI18n } from "@/i18n/useI18n";
import { accountDisplay } from "@/shared/identity/displayName";
import { readableGutters } from "@/ui/layout/splitPane";
import { steadyRows } from "@/ui/layout/steadyRows";
import { useSplitView } from "@/ui/layout/useSplitView";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { CallRoom } from "@/voice/BelowCall";
import { CompactRowsContext, SelectedChatContext } from "../inbox/ConversationRow";
import { createChatActions } from "../inbox/chatActions";
import { inHeldOrder } from "../inbox/heldOrder";
import { createHomeStyles } from "../inbox/homeStyles";
import { InboxHeader } from "../inbox/InboxHeader";
import { type InboxItem, inboxHasNoChats, inboxItemKey } from "../inbox/inboxItems";
import type { JumpTracker } from "../inbox/JumpTracker";
import { UnreadJumpPills, useJumpTracker } from "../inbox/UnreadJumpPills";
import { useInboxRenderItem } from "../inbox/useInboxRenderItem";
import { homeItems, inboxSpaces, shareItems } from "./derivedInbox";
import type { Inbox } from "./Inbox";
import { ListBottom, ListEmpty, ListTop } from "./listEnds";
import { type HomeProps, useHomeHandlers, useOpenChat } from "./useHomeHandlers";
import { PasskeyOffer, usePublishedInbox } from "./useInboxSession";
import { useOrganizeSheet } from "./useOrganizeSheet";

/** Three screens of rows on either side. The more are kept, the dearer is each that comes. */
const USUAL_WINDOW = { windowSize: 7, maxToRenderPerBatch: 10 };

interface InboxScreenProps extends HomeProps {
  inbox: Inbox;
  activityMode: boolean;
  toggleActivityMode: () => void;
  collapsed: ReadonlySet<string>;
  toggleCollapsed: (key: string) => void;
}

export function InboxScreen(props: InboxScreenProps) {
  const { inbox, embedded = false, onShareSelect, activityMode } = props;
  const sharing = onShareSelect !== undefined;
  const { t } = useI18n();
  const styles = useThemedStyles(createHomeStyles);
  const [actions] = useState(() => createChatActions(inbox));
  const state = useStore(inbox.state);
  const { account, refreshing, spaceBusy, spaceRecoveryId } = state;
  const list = useRef<FlatList<InboxItem>>(null);
  const { tracker, listProps } = useJumpTracker(list);
  useEffect(() => {
    tracker.returnTo(inbox.offset);
    return () => {
      inbox.offset = tracker.offset;
    };
  }, [tracker, inbox]);
  const listed = useListedChats(props, useStore(actions.marks));
  const { spaces } = listed;
  const items = useHeldOrder(listed.items, tracker);
  usePublishedInbox(spaces, state);

  const openChat = useOpenChat(embedded);
  const { sheet, ...organizers } = useOrganizeSheet(inbox, actions, state);
  const { toggleCollapsed } = props;
  const { handlers, runCreateAction } = useHomeHandlers(inbox, actions, props, openChat, {
    ...organizers,
    toggleCollapsed,
  });
  const renderItem = useInboxRenderItem({
    spaceId: account?.spaceId,
    sharing,
    spaceBusy,
    recovering: spaceRecoveryId !== undefined,
    day: useToday(),
    handlers,
  });

  // A jump ends at the last row that is drawn. Drawn little by little, 300 of them take ten seconds.
  const rowsAround = useStore(tracker.isJumpingAhead)
    ? { windowSize: items.length, maxToRenderPerBatch: items.length }
    : USUAL_WINDOW;
  const hasNoChats = inboxHasNoChats(items);
  const failed = state.loadError !== undefined && hasNoChats;
  const columnInsets = useColumnInsets(embedded);
  const { bottom } = useSafeAreaInsets();
  const { chooseInboxSpace } = handlers;
  const ends = { inbox, state, items, sharing, failed, openChat, chooseInboxSpace };
  const refresh = () => {
    void inbox.refresh();
    void inbox.loadActivity();
  };
  return (
    <View style={styles.screen}>
      {!sharing && (
        <InboxHeader
          initials={accountDisplay(account ?? {}, t("You")).initial ?? "?"}
          activityMode={activityMode}
          toggleActivityMode={props.toggleActivityMode}
          runCreateAction={runCreateAction}
          isCreating={state.isCreating}
          columnInsets={columnInsets}
        />
      )}
      {!embedded && !sharing && <CallRoom />}
      <RowSettings embedded={embedded}>
        <View style={styles.listArea}>
          <FlatList
            {...listProps}
            {...steadyRows}
            ref={list}
            data={failed ? [] : items}
            keyExtractor={inboxItemKey}
            renderItem={renderItem}
            initialNumToRender={12}
            {...rowsAround}
            refreshing={refreshing}
            onRefresh={refresh}
            // On a tablet the chat beside it may have the keyboard open.
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[
              styles.list,
              {
                paddingLeft: columnInsets.left,
                paddingRight: columnInsets.right,
                paddingBottom: bottom + 32,
              },
            ]}
            ListHeaderComponent={<ListTop {...ends} activityMode={activityMode} />}
            ListEmptyComponent={<ListEmpty {...ends} />}
            ListFooterComponent={<ListBottom {...ends} />}
          />
          <UnreadJumpPills
            items={items}
            tracker={tracker}
            isHidden={sharing || refreshing || hasNoChats}
          />
        </View>
      </RowSettings>
      {sheet}
      <PasskeyOffer userId={account?.userId} />
    </View>
  );
}

/** Everything that follows from the loaded lists, made anew only when one of them has changed. */
function useListedChats(
  { inbox, onShareSelect, collapsed }: InboxScreenProps,
  marks: Parameters<typeof inboxSpaces>[1],
) {
  const { locale } = useI18n();
  const { bots, groups, botSections, spaces, account } = useStore(inbox.state);
  // The language counts, because some names are translated.
  const listed = useMemo(
    () => inboxSpaces({ bots, groups, botSections, spaces, account }, marks),
    [bots, groups, botSections, spaces, account, marks, locale],
  );
  const sharing = onShareSelect !== undefined;
  const currentSpaceId = account?.spaceId;
  const items = useMemo(
    () => (sharing ? shareItems(listed, collapsed) : homeItems(listed, collapsed, currentSpaceId)),
    [listed, sharing, collapsed, currentSpaceId],
  );
  return { spaces: listed, items };
}

/** Behind another screen nobody sees the chats change places. */
function useHeldOrder(items: readonly InboxItem[], { isAway }: JumpTracker) {
  const navigation = useNavigation();
  // Only who has scrolled down has the inbox drawn when another screen opens.
  const follow = useCallback(
    (listener: () => void) => {
      const stops = [isAway.subscribe(listener), onFocusChange(navigation, listener)];
      return () => {
        for (const stop of stops) stop();
      };
    },
    [isAway, navigation],
  );
  const isHeld = useSyncExternalStore(follow, () => isAway.get() && navigation.isFocused());
  const shown = useRef(items);
  shown.current = useMemo(
    () => (isHeld ? inHeldOrder(shown.current, items) : items),
    [items, isHeld],
  );
  return shown.current;
}

function useColumnInsets(embedded: boolean) {
  const { left, right } = useSafeAreaInsets();
  const { inboxWidth, windowWidth } = useSplitView();
  return useMemo(
    () =>
      embedded
        ? readableGutters(inboxWidth, { left, right: 0 })
        : readableGutters(windowWidth, { left, right }),
    [embedded, inboxWidth, windowWidth, left, right],
  );
}

const COMPACT_BELOW = 360;

function RowSettings({ embedded, children }: { embedded: boolean; children: React.ReactNode }) {
  const { inboxWidth } = useSplitView();
  const selected = useOpenChatId();
  return (
    <CompactRowsContext value={embedded && inboxWidth < COMPACT_BELOW}>
      <SelectedChatContext value={embedded ? selected : null}>{children}</SelectedChatContext>
    </CompactRowsContext>
  );
}

function useOpenChatId(): string | null {
  const pathname = usePathname();
  const { botId, groupId } = useGlobalSearchParams<{ botId?: string; groupId?: string }>();
  if (pathname === "/thread") return botId ?? null;
  return pathname === "/group-thread" ? (groupId ?? null) : null;
}
