import { useFocusEffect, useNavigation } from "expo-router";
import { useRoute } from "expo-router/react-navigation";
import { useCallback, useLayoutEffect, useRef } from "react";
import { BackHandler } from "react-native";

/**
 * The device's back button and the header's arrow close what is open inside a screen, and the screen
 * only afterwards. A screen that lies behind another one leaves them to that.
 */
export function useBackButton(isOpen: boolean, close: () => void) {
  const navigation = useNavigation();
  const { key } = useRoute();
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
  // Gone with what it closes, or it would swallow a press that comes right after.
  useLayoutEffect(() => {
    if (!isOpen) return;
    return navigation.addListener("beforeRemove", (event) => {
      // Whatever else leads away, such as a notification, doesn't come from the screen itself.
      if (event.data.action.source !== key) return;
      event.preventDefault();
      latest.current();
    });
  }, [isOpen, navigation, key]);
}
