import * as Linking from "expo-linking";

/** Addresses that other apps open: web pages, mail, phone numbers. */
export type Links = {
  /** Fails when no app takes the address. */
  open: (url: string) => Promise<void>;
  canOpen: (url: string) => Promise<boolean>;
  /** The system's settings page of this app. */
  openSettings: () => Promise<void>;
  /** Tells of each link to this app that the system hands over while it runs. Gives what ends that. */
  onIncoming: (listener: (url: string) => void) => () => void;
};

/** Android hides other apps from the question, but not from the opening. */
const isEverywhere = (url: string) => /^(https?|mailto|tel):/i.test(url);

export const links: Links = {
  open: async (url) => {
    // Android's own words name intents and flags.
    await Linking.openURL(url).catch((cause) => {
      throw new Error("No app opens this link.", { cause });
    });
  },
  canOpen: async (url) => isEverywhere(url) || Linking.canOpenURL(url),
  openSettings: () => Linking.openSettings(),
  onIncoming: (listener) => {
    const heard = Linking.addEventListener("url", ({ url }) => listener(url));
    return () => heard.remove();
  },
};
