/** The split window as screens see it, and the room that they leave at its edges. */
import { HeaderHeightContext } from "expo-router/react-navigation";
import { createContext, useContext, useSyncExternalStore } from "react";
import { useWindowDimensions } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { type FoldRegion, pane, splitPaneLayout, splitsWindow } from "./splitPane";

/** No source of hinges is connected yet. */
const NO_FOLDS: readonly FoldRegion[] = [];
export const useFoldRegions = () => NO_FOLDS;

export function useSplitView() {
  const { width: windowWidth, height } = useWindowDimensions();
  const { hidden, chosenWidth } = useSyncExternalStore(pane.subscribe, pane.get);
  const layout = splitPaneLayout(windowWidth, height, chosenWidth, useFoldRegions());
  const split = splitsWindow(windowWidth);
  const inboxShown = split && (!hidden || layout.folded);
  return {
    split,
    inboxHidden: hidden,
    inboxShown,
    inboxWidth: layout.inboxWidth,
    foldGap: layout.gap,
    foldActive: layout.folded,
    windowWidth,
    contentWidth: inboxShown ? windowWidth - layout.inboxWidth - layout.gap : windowWidth,
  };
}

/** Whether the inbox stands to the left of the screen, which then needs no inset there. */
export const InboxBesideContext = createContext(false);

export function useSideInsets() {
  const { left, right } = useSafeAreaInsets();
  return { paddingLeft: useContext(InboxBesideContext) ? 0 : left, paddingRight: right };
}

export const useHeaderHeightIfAny = () => useContext(HeaderHeightContext) ?? 0;
