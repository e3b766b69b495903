import { Alert } from "react-native";

/** Short questions that stop everything else until they are answered. */
export type Dialogs = {
  /**
   * Shows up to three buttons, or "OK" when none is given. Only with `onDismiss` can the user leave
   * without pressing one, by the back gesture or a tap outside.
   */
  alert: (
    title: string,
    message?: string,
    buttons?: DialogButton[],
    options?: { onDismiss?: () => void },
  ) => void;
};

export type DialogButton = {
  text: string;
  style?: "default" | "cancel" | "destructive";
  /** The answer that most people want. */
  isPreferred?: boolean;
  onPress?: () => void;
};

export const dialogs: Dialogs = {
  alert: (title, message, buttons, { onDismiss } = {}) =>
    Alert.alert(title, message, buttons, { cancelable: onDismiss !== undefined, onDismiss }),
};
