import { useRef } from "react";
import type { ScrollView } from "react-native";

/** Follows the newest message, and stays where the child reads when older ones come above. */
export function useChatPlace() {
  const list = useRef<ScrollView>(null);
  const height = useRef(0);
  const stays = useRef(false);
  return {
    list,
    stay: () => {
      stays.current = true;
    },
    onContentSizeChange: (_: number, next: number) => {
      if (stays.current) list.current?.scrollTo({ y: next - height.current, animated: false });
      else list.current?.scrollToEnd({ animated: true });
      height.current = next;
      stays.current = false;
    },
  };
}
