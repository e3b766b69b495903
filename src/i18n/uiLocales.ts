/** The languages that the app speaks, in the order in which it offers them. */
import { matchUiLocale } from "@/shared/locale/matchUiLocale";

export const UI_LOCALES = ["pt-BR", "en", "zh-CN", "zh-TW", "ru", "de", "nl", "ja", "es"] as const;
export type UiLocale = (typeof UI_LOCALES)[number];

/** Each language by its own name, so that people find theirs whatever the app speaks now. */
export const UI_LOCALE_LABELS: Record<UiLocale, string> = {
  "pt-BR": "Português (Brasil)",
  en: "English",
  "zh-CN": "简体中文",
  "zh-TW": "繁體中文",
  ru: "Русский",
  de: "Deutsch",
  nl: "Nederlands",
  ja: "日本語",
  es: "Español",
};

export const UI_LOCALE_STORAGE_KEY = "tuvi.uiLocale";
export const DEFAULT_UI_LOCALE = "pt-BR";

export const normalizeUiLocale = (tag: string): UiLocale => matchUiLocale(tag, UI_LOCALES);

/** A first start is in the default language. The device's language is never asked. */
export function resolveUiLocale({
  stored,
  envDefault,
}: {
  stored?: string | null;
  envDefault?: string | null;
} = {}): UiLocale {
  const tag = stored || envDefault;
  return tag ? normalizeUiLocale(tag) : DEFAULT_UI_LOCALE;
}

/** Every locale is its own language tag. */
export const htmlLangForLocale = (locale: string) => locale;
