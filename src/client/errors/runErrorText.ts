/** Why a run has failed, in the language of the app. */
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { t } from "@/i18n/translate";
import { normalizeRunError, type RunError, type Translate } from "@/shared/runs/runError";
import { isModelSettingsVisible } from "../server/hostedService";

export function explainRunError(details: string, includeReset = true): RunError {
  const error = normalizeRunError(
    details,
    translator(includeReset),
    dateLocaleForUi(),
    Date.now(),
    { ownConnection: isModelSettingsVisible() },
  );
  // A sentence of the server's own comes through untranslated.
  return { ...error, summary: t(error.summary) };
}

/** Names of companies stay as they are, and the sentence says "OpenAI", not "Your OpenAI". */
function translator(includeReset: boolean): Translate {
  return (template, values) => {
    const name = /^Your (OpenRouter|OpenAI|Anthropic)$/.exec(template)?.[1];
    if (name) return name;
    if (template === "Your model provider") return t("Model provider");
    if (!includeReset && template === "{summary} Resets {date}.") return values?.summary ?? "";
    return t(template, values);
  };
}
