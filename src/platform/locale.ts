import { getCalendars, getLocales } from "expo-localization";

/** The languages that the user chose for the device. */
export type Locale = {
  /** Language tags such as "pt-BR", the preferred one first. May be empty. */
  languageTags: () => string[];
  /** How the user wants times. Nothing where each language decides. */
  clockHours: () => 12 | 24 | undefined;
};

export const locale: Locale = {
  // Android adds what else was chosen for the region, as in "en-GB-u-fw-mon".
  languageTags: () => getLocales().map(({ languageTag }) => languageTag.replace(/-u-.*/, "")),
  clockHours: () => {
    const [calendar] = getCalendars();
    if (typeof calendar?.uses24hourClock !== "boolean") return undefined;
    return calendar.uses24hourClock ? 24 : 12;
  },
};
