/** How much larger than designed text is drawn: the reader's choice, as far as screens have room. */
import { useSyncExternalStore } from "react";
import { fontScale } from "@/platform/fontScale";
import { MAX_FONT_SCALE } from "../tokens/tokens";

export const useTextScale = () =>
  Math.min(
    useSyncExternalStore(fontScale.subscribe, fontScale.current, fontScale.current),
    MAX_FONT_SCALE,
  );
