const HELD = [{ name: "longpress" }];

/** Voices and switches can't hold a finger on something, and are offered the same as an action. */
export const heldPress = (onLongPress: (() => void) | undefined) => ({
  onLongPress,
  accessibilityActions: onLongPress && HELD,
  onAccessibilityAction: onLongPress,
});
