import type { Clipboard } from "./clipboard";

/** Browsers refuse on pages that are neither secure nor local. Without a page nothing is kept. */
export const clipboard: Clipboard = {
  writeText: async (text) => {
    if (typeof document !== "undefined") await navigator.clipboard.writeText(text);
  },
};
