import type { ReactNode, Ref } from "react";
import { ScrollView, type ScrollViewProps, StyleSheet } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useStackedSettings } from "../controls/textScaling";
import { useMobileTokens } from "../theme/useTheme";
import { column } from "./column";
import { PageMessages } from "./PageMessages";
import { ScrollRoomContext, useScrollRoom } from "./useDrawnRows";
import { useHeaderHeightIfAny, useSideInsets } from "./useSplitView";

/** Between the groups of a page. */
export const PAGE_GAP = 20;

interface Props extends ScrollViewProps {
  ref?: Ref<ScrollView>;
}

/** A page of settings groups, in a column that is easy to read on a wide window. */
export function SettingsPage({ children, ...scrolling }: Props) {
  const { bottom } = useSafeAreaInsets();
  const stacked = useStackedSettings();
  const room = useScrollRoom();
  return (
    <PageFrame>
      <ScrollView
        {...room.scrolling}
        {...scrolling}
        // Or a sheet would follow the finger, and close instead of scrolling back.
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[
          styles.content,
          stacked && styles.narrowMargins,
          { paddingBottom: bottom + 32 },
        ]}
      >
        <ScrollRoomContext value={room}>{children}</ScrollRoomContext>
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

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1, ...column, padding: 16, gap: PAGE_GAP },
  // Large text needs the room.
  narrowMargins: { paddingHorizontal: 8 },
});
