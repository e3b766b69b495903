/** The typeface of big titles. It loads when the first of them is drawn. */
import { useFonts } from "expo-font";

const DISPLAY_FONT = "BricolageGrotesque-Bold";
const FILES = { [DISPLAY_FONT]: require("./fonts/BricolageGrotesque-Bold.ttf") };

/** Nothing until it has loaded: the platform's own typeface stands in. */
export function useDisplayFont(): string | undefined {
  const [hasLoaded] = useFonts(FILES);
  return hasLoaded ? DISPLAY_FONT : undefined;
}
