/** The language that the app speaks now. */
import { createListeners } from "@/shared/state/store";
import { DEFAULT_UI_LOCALE, htmlLangForLocale } from "./uiLocales";

let active: string = DEFAULT_UI_LOCALE;
const listeners = createListeners();

export const getActiveUiLocale = () => active;
export const subscribeI18n = listeners.add;

/** Tells the listeners also when the language stays the same. */
export function activateUiLocale(locale: string): string {
  active = locale;
  listeners.tell();
  return locale;
}

/** The tag under which dates and numbers are written. */
export function dateLocaleForUi(locale: string = active): string {
  return locale === "en" ? "en-US" : htmlLangForLocale(locale);
}
