import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";
import { errorText } from "./errorText";

/** Says what failed, where the screen has no place for it, and may offer another try. */
export function alertFailure(title: string, failure: unknown, onRetry?: () => void) {
  const text = errorText(failure, t("Try again."));
  if (!onRetry) return dialogs.alert(title, text);
  dialogs.alert(title, text, [
    { text: t("Cancel"), style: "cancel" },
    { text: t("Try again"), onPress: onRetry },
  ]);
}

/** For a failure that says enough by itself. */
export const tellFailure = (failure: unknown) => void dialogs.alert(errorText(failure));
