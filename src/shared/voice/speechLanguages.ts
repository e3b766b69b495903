/** Which language to speak and to hear, as tags such as "en-US". */

/** The order counts where the first tag of a language is looked up. */
const SPEECH_TAGS: Record<string, string> = {
  en: "en-US",
  de: "de-DE",
  es: "es-ES",
  fr: "fr-FR",
  he: "he-IL",
  hi: "hi-IN",
  ja: "ja-JP",
  ko: "ko-KR",
  nl: "nl-NL",
  "pt-BR": "pt-BR",
  ru: "ru-RU",
  tr: "tr-TR",
  "zh-CN": "zh-CN",
  "zh-TW": "zh-TW",
};
const LATIN_AMERICAN_SPANISH = "es-MX";

const TAG = /^([a-z]{2,3})(?:-[a-z]{4})?(?:-([a-z]{2}|\d{3}))?(?=-|$)/i;

/** "pt_BR" and "pt-Latn-BR" are both "pt-BR". Undefined for what is no tag. */
function normalized(tag: string): string | undefined {
  const [, language, region] = TAG.exec(tag.trim().replaceAll("_", "-")) ?? [];
  if (!language) return undefined;
  return region ? `${language.toLowerCase()}-${region.toUpperCase()}` : language.toLowerCase();
}

const languageOf = (tag: string) => tag.split("-")[0] ?? "";
const usualTag = (language: string) =>
  Object.values(SPEECH_TAGS).find((tag) => languageOf(tag) === language);

export const speechLocaleTag = (uiLocale: string): string | undefined =>
  Object.hasOwn(SPEECH_TAGS, uiLocale) ? SPEECH_TAGS[uiLocale] : undefined;

/**
 * People speak the language of the app, with the region of their device. Who uses the app in
 * English may well speak something else.
 */
export function recognitionLocaleTag(uiLocale: string, deviceLanguage?: string | null): string {
  const base = speechLocaleTag(uiLocale) ?? uiLocale;
  const told = normalized(deviceLanguage ?? "");
  const device = told === "es-419" ? LATIN_AMERICAN_SPANISH : told;
  if (!device || uiLocale.startsWith("zh")) return base;
  const language = languageOf(device);
  if (uiLocale !== "en" && language !== languageOf(base)) return base;
  return device.includes("-") ? device : (usualTag(language) ?? language);
}

/** The tag of a recogniser that serves best for the wanted one. */
export function supportedSpeechTag(wanted: string, supported: readonly string[]): string {
  const tag = normalized(wanted) ?? "";
  const language = languageOf(tag);
  const isLatinAmerican = language === "es" && tag.includes("-") && tag !== "es-ES";
  const preferred = isLatinAmerican ? LATIN_AMERICAN_SPANISH : usualTag(language);
  const withTag = (other: string | undefined) =>
    supported.find((each) => normalized(each) === other);
  return (
    withTag(tag) ??
    (preferred && withTag(preferred)) ??
    [...supported].sort().find((each) => languageOf(normalized(each) ?? "") === language) ??
    wanted
  );
}
