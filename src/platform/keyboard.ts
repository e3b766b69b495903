import type { TextInput } from "react-native";
import { KeyboardController } from "react-native-keyboard-controller";

/** The on-screen keyboard. How views move with it is a matter of their layout. */
export type Keyboard = {
  isVisible: () => boolean;
  /** Finishes when it is gone. */
  dismiss: () => Promise<void>;
  /**
   * Gives a field the focus and its keys. A field whose keyboard was closed by the back gesture still
   * has the focus, and focusing it again would do nothing.
   */
  openFor: (field: Pick<TextInput, "blur" | "focus"> | null) => void;
};

export const keyboard: Keyboard = {
  isVisible: () => KeyboardController.isVisible(),
  dismiss: () => KeyboardController.dismiss(),
  openFor(field) {
    if (!KeyboardController.isVisible()) field?.blur();
    field?.focus();
  },
};
