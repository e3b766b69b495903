/** The typeface of big titles. It loads when the first of them is drawn. */
import { useFonts } from "expo-font";
import { useI18n } from "@/i18n/useI18n";

const DISPLAY_FONT = "BricolageGrotesque-Bold";
const FILES = { [DISPLAY_FONT]: require("./fonts/BricolageGrotesque-Bold.ttf") };

/** It has Latin letters only. Half a word in another typeface would look broken. */
const OTHER_LETTERS = /^(ru|ja|zh)/;

export interface DisplayFont {
  fontFamily?: string;
  fontWeight?: "700";
}

/** Where it can't be used, or hasn't loaded yet, the platform's own typeface stands in. */
export function useDisplayFont(): DisplayFont {
  const [hasLoaded] = useFonts(FILES);
  const { locale } = useI18n();
  return hasLoaded && !OTHER_LETTERS.test(locale)
    ? { fontFamily: DISPLAY_FONT }
    : { fontWeight: "700" };
}
