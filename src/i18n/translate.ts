/**
 * Looks a text up by its English wording. A text that the active language lacks shows in English.
 * `t` never changes its identity; whatever is memoised has to depend on the locale.
 */

import { russianPluralForm } from "@/shared/cron/russianInterval";
import { getActiveUiLocale } from "./activeLocale";
import { type MessageTable, tableFor } from "./tables/tables";

type Values = Readonly<Record<string, string | number>>;

export function t(key: string, values?: Values): string {
  const messages = tableFor(getActiveUiLocale())?.messages;
  const text = messages && Object.hasOwn(messages, key) ? (messages[key] ?? key) : key;
  return values ? filled(text, values) : text;
}

function filled(text: string, values: Values): string {
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(values, name) ? String(values[name]) : placeholder,
  );
}

const ENGLISH_FORM = "{count} messages with {peer}";

/** "3 messages with Scout", in the plural form that the language wants. */
export function peerExchangeLabel(
  count: number,
  direction: "sent" | "received",
  peer: string,
): string {
  if (count === 1)
    return t(direction === "sent" ? "Messaged {peer}" : "Message from {peer}", { peer });
  const locale = getActiveUiLocale();
  const forms: MessageTable["peerForms"] = tableFor(locale)?.peerForms ?? {};
  const category = locale === "ru" ? russianPluralForm(count, "one", "few", "many") : "other";
  return filled(forms[category] ?? forms.other ?? ENGLISH_FORM, { count, peer });
}
