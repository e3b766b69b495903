/*
 * Follows the keyboard's height through its show and hide events, and starts from the current
 * metrics, because a keyboard that is already open sends no event to a component that mounts
 * later.
 */
import { useEffect, useState } from "react";
import { Keyboard } from "react-native";

/** 0 while there is none on the screen. */
export function useKeyboardHeight() {
  const [height, setHeight] = useState(() => Keyboard.metrics?.()?.height ?? 0);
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
