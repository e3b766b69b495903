import { requireOptionalNativeModule } from "expo";
import { AppState, type TextInput } from "react-native";
import { KeyboardController, KeyboardEvents } from "react-native-keyboard-controller";

/** The on-screen keyboard. How views move with it is a matter of their layout. */
export type Keyboard = {
  isVisible: () => boolean;
  /** Finishes when the keyboard is gone. */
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
  openFor: (field: Field | null) => void;
  /**
   * The same for a field of the screen below a menu or a sheet that is just closing. Android gives the
   * keys only to the window in front, so they wait until that is the screen again.
   */
  openOnReturn: (field: Field | null) => void;
  /** Whether the keyboard may learn nothing from the fields that get the focus from now on. */
  keepPrivate: (isPrivate: boolean) => Promise<void>;
};

type Field = Pick<TextInput, "blur" | "focus">;

/** The app's own module. */
const module = requireOptionalNativeModule<{
  keepPrivate?: (isPrivate: boolean) => Promise<void>;
}>("TuviKeyboard");

let isCovered = false;
AppState.addEventListener("blur", () => {
  isCovered = true;
});
AppState.addEventListener("focus", () => {
  isCovered = false;
});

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
  openOnReturn(field) {
    if (!isCovered) return keyboard.openFor(field);
    const returning = AppState.addEventListener("focus", () => {
      returning.remove();
      keyboard.openFor(field);
    });
  },
  keepPrivate: async (isPrivate) => module?.keepPrivate?.(isPrivate),
};
