import { Alert, AppState } from "react-native";
import { type Dialogs, inTurn } from "./dialogTurns";

export type { DialogButton, Dialogs } from "./dialogTurns";

/** Without the app in front the system drops a dialog and tells nobody. */
function whenInFront(show: () => void) {
  if (AppState.currentState !== "background") return show();
  const waiting = AppState.addEventListener("change", (state) => {
    if (state !== "active") return;
    waiting.remove();
    show();
  });
}

export const dialogs: Dialogs = inTurn((...dialog) => whenInFront(() => Alert.alert(...dialog)));
