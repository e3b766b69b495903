import { getLocales } from "expo-localization";

/** The languages that the user chose for the device. */
export type Locale = {
  /** Language tags such as "pt-BR", the preferred one first. May be empty. */
  languageTags: () => string[];
};

export const locale: Locale = {
  // Android adds what else was chosen for the region, as in "en-GB-u-fw-mon".
  languageTags: () => getLocales().map(({ languageTag }) => languageTag.replace(/-u-.*/, "")),
};
