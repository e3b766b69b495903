import { type ReactNode, type Ref, type RefObject, useRef } from "react";
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  ScrollView,
  type ScrollViewProps,
  StyleSheet,
} from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useStackedSettings } from "../controls/textScaling";
import { useMobileTokens } from "../theme/useTheme";
import { PageMessages } from "./PageMessages";
import { useHeaderHeightIfAny, useSideInsets } from "./useSplitView";

/** Between the groups of a page. */
export const PAGE_GAP = 20;

interface Props extends ScrollViewProps {
  ref?: Ref<ScrollView>;
  /** How far down the reader was. A page that gives way to another for a while comes back there. */
  place?: RefObject<number>;
}

/** A page of settings groups, in a column that is easy to read on a wide window. */
export function SettingsPage({ place, children, ...scrolling }: Props) {
  const { bottom } = useSafeAreaInsets();
  const stacked = useStackedSettings();
  return (
    <PageFrame>
      <ScrollView
        {...scrolling}
        {...useReturn(place)}
        // Or a sheet would follow the finger, and close instead of scrolling back.
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[
          styles.content,
          stacked && styles.narrowMargins,
          { paddingBottom: bottom + 32 },
        ]}
      >
        {children}
      </ScrollView>
    </PageFrame>
  );
}

/** Stands around what scrolls. The keyboard and the bars of the system cover nothing of it. */
export function PageFrame({ children }: { children: ReactNode }) {
  const { background } = useMobileTokens();
  return (
    <KeyboardAvoidingView
      behavior="padding"
      keyboardVerticalOffset={useHeaderHeightIfAny()}
      style={[styles.page, { backgroundColor: background }, useSideInsets()]}
    >
      <PageMessages>{children}</PageMessages>
    </KeyboardAvoidingView>
  );
}

function useReturn(place: RefObject<number> | undefined) {
  const page = useRef<ScrollView>(null);
  const wanted = useRef(place?.current ?? 0);
  if (!place) return {};
  return {
    ref: page,
    scrollEventThrottle: 100,
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      // A browser tells the end of a scroll even of a page that has gone.
      if (page.current) place.current = nativeEvent.contentOffset.y;
    },
    onContentSizeChange: (_: number, height: number) => {
      if (wanted.current === 0 || height <= wanted.current) return;
      page.current?.scrollTo({ y: wanted.current, animated: false });
      wanted.current = 0;
    },
  };
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: {
    flexGrow: 1,
    width: "100%",
    maxWidth: 640,
    alignSelf: "center",
    padding: 16,
    gap: PAGE_GAP,
  },
  // Large text needs the room.
  narrowMargins: { paddingHorizontal: 8 },
});
