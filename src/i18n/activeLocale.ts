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

/** Android's dates know Chinese only by its script, and would come in the phone's own language. */
const DATE_LOCALES: Record<string, string> = {
  en: "en-US",
  "zh-CN": "zh-Hans-CN",
  "zh-TW": "zh-Hant-TW",
};

/** The tag under which dates and numbers are written. */
export const dateLocaleForUi = (locale: string = active): string =>
  DATE_LOCALES[locale] ?? htmlLangForLocale(locale);
