import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";
import { errorText } from "./errorText";

/** Says what failed, where the screen has no place for it. */
export const alertFailure = (title: string, failure: unknown) =>
  dialogs.alert(title, errorText(failure, t("Try again.")));

/** For a failure that says enough by itself. */
export const tellFailure = (failure: unknown) => void dialogs.alert(errorText(failure));
