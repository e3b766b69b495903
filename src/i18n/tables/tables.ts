/**
 * The translations, one folder a language and in it one file an area of the app. A language is
 * loaded when it is first spoken: nobody reads nine of them.
 */
export interface MessageTable {
  /** The texts by their English wording. */
  messages: Readonly<Record<string, string>>;
  /** How many messages two bots exchanged, by plural category. */
  peerForms: Partial<Record<"one" | "few" | "many" | "other", string>>;
}

const LOADERS: Record<string, (() => MessageTable) | undefined> = {
  "pt-BR": () => require("./pt-BR").default,
  "zh-CN": () => require("./zh-CN").default,
  "zh-TW": () => require("./zh-TW").default,
  ru: () => require("./ru").default,
  de: () => require("./de").default,
  nl: () => require("./nl").default,
  ja: () => require("./ja").default,
  es: () => require("./es").default,
};

const loaded = new Map<string, MessageTable | undefined>();

export function tableFor(locale: string): MessageTable | undefined {
  if (!loaded.has(locale)) {
    loaded.set(locale, Object.hasOwn(LOADERS, locale) ? LOADERS[locale]?.() : undefined);
  }
  return loaded.get(locale);
}
