/** Lays the inbox and the screens side by side where the window is wide enough. */
import { router, useGlobalSearchParams, usePathname } from "expo-router";
import {
  type ReactNode,
  useCallback,
  useEffect,
  useMemo,
  useRef,
  useSyncExternalStore,
} from "react";
import { StyleSheet, View } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import Animated, { useAnimatedStyle, useSharedValue } from "react-native-reanimated";
import { selectedSpaceId } from "@/client/server/selectedSpace";
import { isChildSessionActive, onChildSessionChange } from "@/client/session/childSession";
import { InboxPane } from "@/home/session/InboxPane";
import {
  chooseInboxWidth,
  closesSplitPane,
  inboxPaneWidth,
  setInboxHidden,
} from "@/ui/layout/splitPane";
import { InboxBesideContext, useSplitView } from "@/ui/layout/useSplitView";
import { singleRouteParam } from "@/ui/navigation/threadSpace";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { ScreenErrorBoundary } from "./ScreenErrorBoundary";

export const DIVIDER_GRAB_WIDTH = 24;
const DRAG_THRESHOLD = 4;
const PATHS_WITHOUT_INBOX = ["/sign-in", "/server", "/image", "/computer", "/share", "/kids-pair"];

export function SplitFrame({ children }: { children: ReactNode }) {
  const pathname = usePathname();
  const { split, inboxShown, inboxWidth, foldGap, foldActive, windowWidth } = useSplitView();
  const { border } = useMobileTokens();
  const place = useRef({ pathname, spaceAtOpen: null as string | null });
  place.current = { pathname, spaceAtOpen: useSpaceAtOpen(pathname) };
  const closeOfOtherSpace = useCallback((space: string) => {
    const { pathname, spaceAtOpen } = place.current;
    if (closesSplitPane(pathname, spaceAtOpen, space)) router.dismissTo("/");
  }, []);
  // Beside a child's screen the parent's chats would be open to the child.
  const isChild = useSyncExternalStore(onChildSessionChange, isChildSessionActive);
  const isHome = pathname === "/";
  const shown =
    split && (isHome || inboxShown) && !PATHS_WITHOUT_INBOX.includes(pathname) && !isChild;

  useEffect(() => {
    if (isHome) setInboxHidden(false);
  }, [isHome]);

  const width = useSharedValue(inboxWidth);
  useEffect(() => {
    width.value = inboxWidth;
  }, [width, inboxWidth]);
  const paneStyle = useAnimatedStyle(() => ({ width: width.value }));

  return (
    <View style={styles.row}>
      {shown && (
        <Animated.View style={[styles.pane, { borderRightColor: border }, paneStyle]}>
          <ScreenErrorBoundary>
            <InboxPane onSelectSpace={closeOfOtherSpace} />
          </ScreenErrorBoundary>
        </Animated.View>
      )}
      <View style={[styles.content, { marginLeft: shown ? foldGap : 0 }]}>
        <InboxBesideContext value={shown}>{children}</InboxBesideContext>
      </View>
      {shown && !foldActive && <Divider width={width} windowWidth={windowWidth} />}
    </View>
  );
}

const CHATS = ["/thread", "/group-thread"];

/** The space in which the current screen was entered. A chat that names one takes the app there. */
function useSpaceAtOpen(pathname: string): string | null {
  const { spaceId, ...others } = useGlobalSearchParams();
  const named = CHATS.includes(pathname) ? singleRouteParam(spaceId) : undefined;
  // Read anew for every route, also with other parameters.
  const route = JSON.stringify([pathname, spaceId, others]);
  const selected = useMemo(() => route && selectedSpaceId(), [route]);
  return named ?? (pathname === "/" ? null : selected);
}

interface DividerProps {
  width: { value: number };
  windowWidth: number;
}

function Divider({ width, windowWidth }: DividerProps) {
  const { mutedForeground } = useMobileTokens();
  const start = useSharedValue(0);
  const drag = Gesture.Pan()
    .runOnJS(true)
    .activeOffsetX([-DRAG_THRESHOLD, DRAG_THRESHOLD])
    .onStart(() => {
      start.value = width.value;
    })
    .onUpdate(({ translationX }) => {
      width.value = inboxPaneWidth(windowWidth, start.value + translationX);
    })
    .onEnd((_, succeeded) => {
      if (succeeded) chooseInboxWidth(width.value);
    });
  const place = useAnimatedStyle(() => ({ left: width.value - DIVIDER_GRAB_WIDTH / 2 }));
  return (
    <GestureDetector gesture={drag}>
      <Animated.View
        collapsable={false}
        aria-hidden
        importantForAccessibility="no-hide-descendants"
        style={[styles.divider, place]}
      >
        <View style={[styles.handle, { backgroundColor: mutedForeground }]} />
      </Animated.View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: "row" },
  pane: { borderRightWidth: StyleSheet.hairlineWidth },
  content: { flex: 1 },
  divider: {
    position: "absolute",
    top: 0,
    bottom: 0,
    width: DIVIDER_GRAB_WIDTH,
    alignItems: "center",
    justifyContent: "center",
    cursor: "pointer",
  },
  handle: { width: 5, height: 40, borderRadius: 3, opacity: 0.6 },
});
