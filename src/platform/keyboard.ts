import { KeyboardController } from "react-native-keyboard-controller";

/** The on-screen keyboard. How views move with it is a matter of their layout. */
export type Keyboard = {
  isVisible: () => boolean;
  /** Finishes when it is gone. */
  dismiss: () => Promise<void>;
};

export const keyboard: Keyboard = {
  isVisible: () => KeyboardController.isVisible(),
  dismiss: () => KeyboardController.dismiss(),
};
