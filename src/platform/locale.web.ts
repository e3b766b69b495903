import type { Locale } from "./locale";

/** Node tells no languages, or only that of the machine, so tests see a device without any. */
export const locale: Locale = {
  languageTags: () => (typeof document === "undefined" ? [] : [...navigator.languages]),
  clockHours: () => undefined,
};
