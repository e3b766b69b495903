/** A bot in the colour of the page would show nothing but its eyes, so it gets a fine edge. */
import { contrastRatio } from "@/shared/bots/personaColors";
import { useMobileTokens } from "../theme/useTheme";

const VISIBLE_CONTRAST = 1.25;

export function useFillEdge(fill: string): string | undefined {
  const { background, input } = useMobileTokens();
  return contrastRatio(fill, background) < VISIBLE_CONTRAST ? input : undefined;
}
