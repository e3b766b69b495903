/** The user's choice of language: restored at the start, changed one at a time. */
import { secureStorage } from "@/platform/secureStorage";
import { createTaskQueue } from "@/shared/state/taskQueue";
import { activateUiLocale } from "./activeLocale";
import { applyMobileUiDirection } from "./uiDirection";
import { htmlLangForLocale, resolveUiLocale, UI_LOCALE_STORAGE_KEY } from "./uiLocales";

let restored: Promise<string> | undefined;

/** Once: a second reading would undo a choice that could not be stored. */
export function bootstrapI18n(): Promise<string> {
  restored ??= restore();
  return restored;
}

async function restore(): Promise<string> {
  const stored = await secureStorage.get(UI_LOCALE_STORAGE_KEY).catch(() => null);
  return activate(resolveUiLocale({ stored }));
}

const enqueueChange = createTaskQueue();

/** A choice that can't be stored still counts until the app ends. */
export function setUiLocale(locale: string): Promise<string> {
  return enqueueChange(async () => {
    await secureStorage.set(UI_LOCALE_STORAGE_KEY, locale).catch(() => {});
    return activate(locale);
  });
}

function activate(locale: string): string {
  activateUiLocale(locale);
  try {
    applyMobileUiDirection(htmlLangForLocale(locale));
  } catch {}
  return locale;
}
