/** What a person is told about a failed run, and what they can do about it. */
import type { t as translate } from "@/i18n/translate";
import type { RunError } from "@/shared/runs/runError";

type Translate = typeof translate;

/**
 * The recovery decides first, and the kind only chooses the wording once the recovery is
 * "connection". An "auth" error whose recovery is "model" therefore still gives "Change model". A
 * recovery other than these two gives undefined, so there is no label.
 */
export function runErrorActionLabel(t: Translate, { recovery, kind }: RunError) {
  if (recovery === "model") return t("Change model");
  if (recovery !== "connection") return undefined;
  return kind === "auth" ? t("Replace key") : t("Add Model");
}

const OWN_KEY_LIMIT = {
  none: "This bot's reply stopped at its key's usage limit. Your own key has its own limits.",
  daily: "This bot's reply stopped at its key's daily limit. Your own key has its own limits.",
  weekly: "This bot's reply stopped at its key's weekly limit. Your own key has its own limits.",
  monthly: "This bot's reply stopped at its key's monthly limit. Your own key has its own limits.",
};

const PROVIDER_LIMIT = {
  none: "The bot couldn't reply because its provider's usage limit was reached.",
  daily: "The bot couldn't reply because its provider's daily limit was reached.",
  weekly: "The bot couldn't reply because its provider's weekly limit was reached.",
  monthly: "The bot couldn't reply because its provider's monthly limit was reached.",
};

/**
 * Partial on purpose: a kind without an entry here falls through to UNKNOWN_CAUSE in
 * runErrorWhatHappened, and the limit kinds are answered before this table is read.
 */
const CAUSES: Partial<Record<NonNullable<RunError["kind"]>, string>> = {
  rate: "The provider received too many requests to answer this bot.",
  auth: "The provider refused the key this bot used for its reply.",
  model: "The provider couldn't serve the model selected for this bot.",
};

const UNKNOWN_CAUSE =
  "The bot couldn't finish its reply. Technical details includes the reported error.";

/**
 * A missing period reads the "none" entry, so both limit tables need a text for every period that
 * an error can carry. Kind "credit" with period "daily" gives the provider's daily sentence.
 */
export function runErrorWhatHappened(t: Translate, { kind, period = "none" }: RunError): string {
  if (kind === "key") return t(OWN_KEY_LIMIT[period]);
  if (kind === "credit" || kind === "spending") return t(PROVIDER_LIMIT[period]);
  return t((kind && CAUSES[kind]) ?? UNKNOWN_CAUSE);
}
