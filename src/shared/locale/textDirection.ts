const RIGHT_TO_LEFT = ["ar", "fa", "he", "ur"];

/** How a language is written. */
export function textDirectionForLocale(locale: string): "rtl" | "ltr" {
  const [language = ""] = locale.trim().toLowerCase().split(/[-_]/, 1);
  return RIGHT_TO_LEFT.includes(language) ? "rtl" : "ltr";
}
