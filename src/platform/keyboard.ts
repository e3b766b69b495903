import type { TextInput } from "react-native";
import { KeyboardController, KeyboardEvents } from "react-native-keyboard-controller";

/** The on-screen keyboard. How views move with it is a matter of their layout. */
export type Keyboard = {
  isVisible: () => boolean;
  /** Finishes when it is gone. */
  dismiss: () => Promise<void>;
  /**
   * Calls the listener when it is gone, also by the back gesture, which leaves the focus where it is.
   * Gives the function that ends it.
   */
  onHidden: (listener: () => void) => () => void;
  /**
   * Gives a field the focus and its keys. A field whose keyboard was closed by the back gesture still
   * has the focus, and focusing it again would do nothing.
   */
  openFor: (field: Pick<TextInput, "blur" | "focus"> | null) => void;
};

export const keyboard: Keyboard = {
  isVisible: () => KeyboardController.isVisible(),
  dismiss: () => KeyboardController.dismiss(),
  onHidden(listener) {
    const subscription = KeyboardEvents.addListener("keyboardDidHide", listener);
    return () => subscription.remove();
  },
  openFor(field) {
    if (!KeyboardController.isVisible()) field?.blur();
    field?.focus();
  },
};
