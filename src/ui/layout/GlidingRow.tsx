import { type ReactNode, useRef } from "react";
import { Animated, type View } from "react-native";
import { native, useMobileTokens } from "../theme/useTheme";
import { useGlide } from "./useGlide";

interface Props {
  index: number;
  children: ReactNode;
}

/** A row of a settings group that glides to its new place when others have come before it or gone. */
export function GlidingRow({ index, children }: Props) {
  useMobileTokens();
  const ref = useRef<View>(null);
  const wayToGo = useGlide(ref, index);
  return (
    <Animated.View
      ref={ref}
      style={[
        // Rows hide each other where one passes another.
        { backgroundColor: native.groupedCell },
        wayToGo && { transform: [{ translateY: wayToGo }] },
      ]}
    >
      {children}
    </Animated.View>
  );
}
