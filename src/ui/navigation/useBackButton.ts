import { useFocusEffect } from "expo-router";
import { useCallback, useRef } from "react";
import { BackHandler } from "react-native";

/**
 * The device's back button closes what is open inside a screen, and the screen only afterwards. A
 * screen that lies behind another one leaves the button to that.
 */
export function useBackButton(isOpen: boolean, close: () => void) {
  const latest = useRef(close);
  latest.current = close;
  useFocusEffect(
    useCallback(() => {
      if (!isOpen) return;
      const subscription = BackHandler.addEventListener("hardwareBackPress", () => {
        latest.current();
        return true;
      });
      return () => subscription.remove();
    }, [isOpen]),
  );
}
