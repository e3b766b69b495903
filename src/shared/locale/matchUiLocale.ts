/** Finds the language of the app that fits a language tag, however loosely the tag is written. */

export function matchUiLocale<Locale extends string>(
  tag: string | null | undefined,
  supported: readonly Locale[],
): Locale | "en" {
  const wanted = wantedLocale(tag ?? "");
  return supported.find((locale) => locale === wanted) ?? "en";
}

const WRITES_TRADITIONAL_CHINESE = ["hant", "tw", "hk", "mo"];

function wantedLocale(tag: string): string {
  const [language = "", region = ""] = tag.trim().toLowerCase().split(/[-_]/);
  switch (language) {
    case "pt":
      return "pt-BR";
    case "zh":
      return WRITES_TRADITIONAL_CHINESE.includes(region) ? "zh-TW" : "zh-CN";
    // Android still gives Hebrew its old code.
    case "iw":
      return "he";
    default:
      return language;
  }
}
