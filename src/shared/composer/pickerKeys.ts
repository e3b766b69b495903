/** How a hardware keyboard drives the mention picker. */

export type MentionPickerAction =
  { type: "none" | "send" | "dismiss" } | { type: "move" | "complete"; index: number };

/**
 * An empty list gives 0: count - 1 is then -1, and the lower bound wins.
 */
export function clampMentionHighlightIndex(index: number, count: number): number {
  return Math.max(0, Math.min(index, count - 1));
}

export function wrapMentionHighlightIndex(index: number, count: number): number {
  // The remainder keeps the sign of the index, hence the added count: -1 of 3 options becomes 2,
  // the last one.
  return count > 0 ? ((index % count) + count) % count : 0;
}

export function resolveMentionPickerKey(pressed: {
  key: string;
  shiftKey?: boolean;
  ctrlKey?: boolean;
  metaKey?: boolean;
  optionCount: number;
  enterToSend?: boolean;
  highlightedIndex: number;
  /** An input method is still composing a word. */
  isComposing: boolean;
}): MentionPickerAction {
  const { key, shiftKey = false, optionCount, enterToSend = true } = pressed;
  const enters = key === "Enter" && !shiftKey;
  // Has to come first: during composition Enter belongs to the input method and must neither send
  // nor complete.
  if (pressed.isComposing) return { type: "none" };
  // Sends even with options open or enterToSend off.
  if (enters && (pressed.ctrlKey || pressed.metaKey)) return { type: "send" };
  if (optionCount === 0) return { type: enters && enterToSend ? "send" : "none" };

  // A highlight beyond the list counts as its last option: 5 of 3 becomes 2, and ArrowDown then
  // moves to 0.
  const index = clampMentionHighlightIndex(pressed.highlightedIndex, optionCount);
  const move = (to: number) =>
    ({ type: "move", index: wrapMentionHighlightIndex(to, optionCount) }) as const;
  if (key === "ArrowDown") return move(index + 1);
  if (key === "ArrowUp") return move(index - 1);
  if (enters || key === "Tab") return { type: "complete", index };
  return { type: key === "Escape" ? "dismiss" : "none" };
}
