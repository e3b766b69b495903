/** The typeface of big titles. It loads when the first of them is drawn. */
import { useFonts } from "expo-font";
import { useI18n } from "@/i18n/useI18n";

const DISPLAY_FONT = "BricolageGrotesque-Bold";
const FILES = { [DISPLAY_FONT]: require("./fonts/BricolageGrotesque-Bold.ttf") };

/** The typeface has Latin letters only, and half a word in another one would look broken. */
const OTHER_LETTERS = /^(ru|ja|zh)/;

export interface DisplayFont {
  fontFamily?: string;
  fontWeight?: "700";
}

/** Where the typeface can't be used, or hasn't loaded yet, the platform's own stands in. */
export function useDisplayFont(): DisplayFont {
  const [hasLoaded] = useFonts(FILES);
  const { locale } = useI18n();
  return hasLoaded && !OTHER_LETTERS.test(locale)
    ? { fontFamily: DISPLAY_FONT }
    : { fontWeight: "700" };
}
