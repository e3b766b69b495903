import { Alert, AppState } from "react-native";
import { inTurn } from "./dialogTurns";

/** Short questions that stop everything else until they are answered. */
export type Dialogs = {
  /**
   * Shows up to three buttons, or "OK" when none is given, after the dialog before. Only with `onDismiss` can the user leave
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

/** Without the app in front the system drops a dialog and tells nobody. */
function whenInFront(show: () => void) {
  if (AppState.currentState !== "background") return show();
  const waiting = AppState.addEventListener("change", (state) => {
    if (state !== "active") return;
    waiting.remove();
    show();
  });
}

export const dialogs: Dialogs = {
  alert: inTurn((...dialog) => whenInFront(() => Alert.alert(...dialog))),
};
