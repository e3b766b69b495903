type SpeakingDocument = Document & { ariaNotify?: (text: string) => void };

/** Older browsers have no way to say something that is not on the page, and stay silent. */
export function announce(text: string) {
  if (typeof document !== "undefined") (document as SpeakingDocument).ariaNotify?.(text);
}
