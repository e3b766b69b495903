import { View, type ViewProps } from "react-native";

/**
 * Has a screen reader say at once what appears in it. Android would leave out a view that draws
 * nothing itself, and the announcement with it.
 */
export const AlertView = (props: ViewProps) => (
  <View
    accessibilityRole="alert"
    accessibilityLiveRegion="assertive"
    collapsable={false}
    {...props}
  />
);
