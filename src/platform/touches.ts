import type { ViewProps } from "react-native";

interface Place {
  pageX: number;
  pageY: number;
}

/** For a view that is to hear of each touch within it, also of those on buttons that are disabled. */
export const hearingTouches = (tell: (place: Place) => void): ViewProps => ({
  onTouchStart: ({ nativeEvent }) => tell(nativeEvent),
});
