/** Where cards stand that float above all screens: below the header, whose buttons stay free. */
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { createStore } from "@/shared/state/store";
import { useSplitView } from "./useSplitView";

/** Also where the system has no bar at the top. */
const LEAST_TOP_INSET = 20;
const HEADER_HEIGHT = 56;

export function useFloatingPlace() {
  const { top } = useSafeAreaInsets();
  const { inboxShown, inboxWidth, foldGap } = useSplitView();
  return {
    top: Math.max(top, LEAST_TOP_INSET) + HEADER_HEIGHT,
    left: inboxShown ? inboxWidth + foldGap : 0,
  };
}

/** Where the pills of computers' updates end, from the top of the window. 0 without any. */
export const updatePillsBottom = createStore(0);
