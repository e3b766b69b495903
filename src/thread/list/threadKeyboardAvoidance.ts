/** The chat makes room for the keyboard. The view itself finds out how far below the top it begins. */
export const threadKeyboardAvoidance = {
  behavior: "padding",
  automaticOffset: true,
  keyboardVerticalOffset: 0,
} as const;
