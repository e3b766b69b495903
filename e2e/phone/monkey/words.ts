/** The app's own words in all its languages, so that the random user knows them in each. */
import de from "@/i18n/tables/de";
import es from "@/i18n/tables/es";
import ja from "@/i18n/tables/ja";
import nl from "@/i18n/tables/nl";
import ptBR from "@/i18n/tables/pt-BR";
import ru from "@/i18n/tables/ru";
import zhCN from "@/i18n/tables/zh-CN";
import zhTW from "@/i18n/tables/zh-TW";

const tables = [de, es, ja, nl, ptBR, ru, zhCN, zhTW] as { messages: Record<string, string> }[];

function inAll(english: string): string[] {
  const others = tables.flatMap(({ messages }) => messages[english] ?? []);
  if (others.length === 0) throw new Error(`The app says "${english}" no more`);
  return [english, ...others];
}

const escaped = (text: string) => text.replace(/[.*+?^$()[\]\\|]/g, "\\$&");

/** Finds an English text with places such as {name} in every language. */
export function saying(...english: string[]): RegExp {
  const forms = english.flatMap(inAll).map((text) => escaped(text).replace(/\{\w+\}/g, "(.+)"));
  return new RegExp(`^(?:${forms.join("|")})$`, "s");
}

export const COMPOSER = saying("Message {name}", "Message");
export const SEND = saying("Send");
export const NOT_SENT = new RegExp(saying("Not sent. Tap to retry").source.replace(/^\^|\$$/g, ""));
export const SIGN_IN = saying("Sign in");
export const DISCARD = saying("Discard", "Delete", "Leave");
export const CANCEL = saying("Cancel");
export const HANG_UP = saying("Hang up");
export const BUSY = saying("Loading…", "Saving…", "Sending…");
/** Words that end the account itself, or cost the machine a browser. */
export const NEVER = saying("Open computer", "Delete account", "Update computer");
