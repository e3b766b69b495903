/** The device's own bottom sheet around larger contents. Who uses it has a modal for where it is missing. */
import type { BottomSheetProps } from "@expo/ui/community/bottom-sheet";
import {
  type ComponentType,
  type ReactNode,
  useEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from "react";
import { Keyboard, ScrollView, StyleSheet, useWindowDimensions, View } from "react-native";
import { createStore } from "@/shared/state/store";
import { areComposeViewsAvailable } from "../controls/composeViews";
import { useMobileTokens } from "../theme/useTheme";

type SheetComponent = ComponentType<BottomSheetProps>;

const NATIVE_VIEWS = ["HostView", "ModalBottomSheetView", "SlotView", "RNHostView"];

/** Null where the device has none. Absent while it is being looked for. */
const component = createStore<SheetComponent | null | undefined>(undefined);

if (areComposeViewsAvailable(NATIVE_VIEWS)) {
  import("@expo/ui/community/bottom-sheet").then(
    ({ default: Sheet }) => component.set(Sheet),
    () => component.set(null),
  );
} else {
  component.set(null);
}

export const useNativeSheet = () => useSyncExternalStore(component.subscribe, component.get);

interface NativeSheetProps {
  Sheet: SheetComponent;
  onClose: () => void;
  /** Takes all the height that it may. */
  expanded?: boolean;
  label: string;
  children: ReactNode;
}

export const sheetMaxHeight = (windowHeight: number, keyboardHeight: number) =>
  Math.max(0, windowHeight * 0.9 - keyboardHeight - 48);

export function NativeSheet({
  Sheet,
  onClose,
  expanded = false,
  label,
  children,
}: NativeSheetProps) {
  const { card, mutedForeground } = useMobileTokens();
  const height = sheetMaxHeight(useWindowDimensions().height, useKeyboardHeight());
  const isClosed = useRef(false);
  const close = () => {
    if (isClosed.current) return;
    isClosed.current = true;
    onClose();
  };
  return (
    <Sheet
      enableDynamicSizing
      enablePanDownToClose
      handleComponent={null}
      backgroundStyle={{ backgroundColor: card }}
      onClose={close}
    >
      <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.grabber}>
        <View style={[styles.bar, { backgroundColor: mutedForeground }]} />
      </View>
      <View
        accessibilityViewIsModal
        accessibilityLabel={label}
        style={expanded ? { height } : { maxHeight: height }}
      >
        <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={styles.content}>
          {children}
        </ScrollView>
      </View>
    </Sheet>
  );
}

function useKeyboardHeight() {
  const [height, setHeight] = useState(0);
  useEffect(() => {
    const subscriptions = [
      Keyboard.addListener("keyboardDidShow", ({ endCoordinates }) =>
        setHeight(endCoordinates.height),
      ),
      Keyboard.addListener("keyboardDidHide", () => setHeight(0)),
    ];
    return () => {
      for (const subscription of subscriptions) subscription.remove();
    };
  }, []);
  return height;
}

const styles = StyleSheet.create({
  grabber: { alignItems: "center", paddingTop: 16, paddingBottom: 10 },
  bar: { width: 32, height: 4, borderRadius: 2, opacity: 0.4 },
  content: { flexGrow: 0 },
});
