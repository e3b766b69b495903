import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";

interface Question {
  /** Names the thing: "Delete {name}?" */
  title: string;
  /** What is lost, and what stays. */
  message?: string | undefined;
  /** Repeats the verb of the title. */
  action: string;
  /** The word for "Cancel", where the screen has a language of its own. */
  cancel?: string;
}

/** Asks before something that can't be undone. */
export const confirm = (
  { title, message, action, cancel = t("Cancel") }: Question,
  onConfirm: () => unknown,
) =>
  dialogs.alert(title, message, [
    { text: cancel, style: "cancel" },
    { text: action, style: "destructive", onPress: () => void onConfirm() },
  ]);
