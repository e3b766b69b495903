/** The card of a call, and the pills of updates, float above all screens. What they show begins below. */
import { HeaderHeightContext } from "expo-router/react-navigation";
import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "@/client/screen/useStore";
import { updatePillsBottom } from "@/ui/layout/floatingPlace";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { useHeaderHeightIfAny } from "@/ui/layout/useSplitView";
import { callCardBottom } from "./call/callStore";

const GAP = 8;

/** How much of a part is covered that begins `top` below the top of the window. */
function useCoveredHeight(top: number): number {
  const bottom = Math.max(useStore(callCardBottom), useStore(updatePillsBottom));
  return bottom > 0 ? Math.max(0, bottom + GAP - top) : 0;
}

/** For a screen with a header of the system's. */
export function BelowCall({ children }: { children: ReactNode }) {
  const header = useHeaderHeightIfAny();
  return (
    <View style={styles.screen}>
      <CallRoom />
      <HeaderHeightContext.Provider value={header + useCoveredHeight(header)}>
        <View style={styles.screen}>{children}</View>
      </HeaderHeightContext.Provider>
    </View>
  );
}

/** For a screen with a header of its own, to stand right below that. */
export function CallRoom() {
  const [top, setTop] = useState(0);
  const height = useCoveredHeight(useHeaderHeightIfAny() + top);
  return (
    <View onLayout={({ nativeEvent }) => setTop(nativeEvent.layout.y)}>
      <GentleHeight>{height > 0 && <View style={{ height }} />}</GentleHeight>
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
