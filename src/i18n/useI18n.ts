import { useSyncExternalStore } from "react";
import { getActiveUiLocale, subscribeI18n } from "./activeLocale";
import { t } from "./translate";

/** For screens: drawn again whenever the language changes. */
export function useI18n() {
  const locale = useSyncExternalStore(subscribeI18n, getActiveUiLocale, getActiveUiLocale);
  return { locale, t };
}
