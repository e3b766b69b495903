/** Offers a few choices: in a sheet at the bottom, or in alerts where there is none. */
import { dialogs } from "@/platform/dialogs";
import { areComposeViewsAvailable } from "../controls/composeViews";
import {
  type MessageActionSheet,
  type SheetAction,
  showMessageActionSheet,
} from "./messageActionSheet";

const NATIVE_VIEWS = [
  "HostView",
  "BoxView",
  "ModalBottomSheetView",
  "LazyColumnView",
  "ListItemView",
  "SlotView",
  "TextView",
];

export const isMessageActionSheetAvailable = () => areComposeViewsAvailable(NATIVE_VIEWS);

interface ActionSheetRequest extends MessageActionSheet {
  /** The labels of the alerts' own buttons. */
  cancel: string;
  more: string;
}

export function presentMessageActionSheet(request: ActionSheetRequest) {
  const { cancel, more, ...sheet } = request;
  if (isMessageActionSheetAvailable() && showMessageActionSheet(sheet)) return;
  alertPage(request, request.actions);
}

const ALERT_BUTTONS = 3;

function alertPage(request: ActionSheetRequest, actions: readonly SheetAction[]) {
  const { title = "", cancel, more } = request;
  const buttons =
    actions.length > ALERT_BUTTONS
      ? [
          ...actions.slice(0, ALERT_BUTTONS - 1),
          { text: more, onPress: () => alertPage(request, actions.slice(ALERT_BUTTONS - 1)) },
        ]
      : [...actions];
  if (buttons.length < ALERT_BUTTONS) buttons.push({ text: cancel, style: "cancel" });
  dialogs.alert(title, undefined, buttons, { onDismiss: () => {} });
}
