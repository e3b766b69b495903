/**
 * The rows above a message that was jumped to come in a screen at a time, as the reader nears them. The
 * list can only guess how high a row is that it hasn't drawn, and each other guess would move the reader.
 */
import { useRef, useState } from "react";
import { useWindowDimensions } from "react-native";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { rowsToFill } from "./drawnAtOnce";
import { keepsPlace } from "./keepsPlace";

export function useRowsAbove(messages: readonly ThreadMessage[], targetId: string | null) {
  const { height } = useWindowDimensions();
  const offset = useRef(0);
  const screenAbove = (at: number) => {
    const rows = Math.min(at, rowsToFill(height, messages.slice(0, at).reverse()));
    // What the reader has in view now stays, too: the list may have lost count of it.
    const drawn = rows + rowsToFill(offset.current + height, messages.slice(at));
    return { id: messages[at - rows]?.id, isWhole: at === rows, rows, drawn };
  };
  const [begin, setBegin] = useState(() => {
    const target = messages.findIndex(({ id }) => id === targetId);
    // The last messages of a chat don't fill the screen by themselves.
    const end = screenAbove(messages.length);
    return target >= 0 && target <= messages.length - end.rows
      ? { id: messages[target]?.id, isWhole: target === 0, drawn: 0 }
      : end;
  });
  const found = messages.findIndex(({ id }) => id === begin.id);
  const at = keepsPlace && found > 0 ? found : 0;
  // What is loaded above the first row takes the place of the control that asked for it.
  if (begin.isWhole && at > 0) setBegin(screenAbove(at));

  const isMoving = useRef(false);
  const fill = () => {
    if (at === 0 || isMoving.current || offset.current >= height) return;
    isMoving.current = true;
    setBegin(screenAbove(at));
  };
  return {
    /** The first message that is in the list. */
    begin: at,
    /** How many rows there have to be at once, from the first on. */
    drawn: keepsPlace ? begin.drawn : messages.length,
    onContentSizeChange: fill,
    onScrolledTo(to: number) {
      offset.current = to;
      isMoving.current = false;
      fill();
    },
  };
}
