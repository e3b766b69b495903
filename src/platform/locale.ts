import { getLocales } from "expo-localization";

/** The languages that the user chose for the device. */
export type Locale = {
  /** Language tags such as "pt-BR", the preferred one first. May be empty. */
  languageTags: () => string[];
};

export const locale: Locale = {
  languageTags: () => getLocales().map(({ languageTag }) => languageTag),
};
