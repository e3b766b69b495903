/** What the device speaks. Speech follows it; the app's own texts follow the user's choice alone. */
import { locale } from "@/platform/locale";

const formattingLocale = () => Intl.DateTimeFormat().resolvedOptions().locale;

export const resolveMobileUiLocale = (): string => formattingLocale() || "en";

/** The language tag that the user put first, or null when the device tells none. */
export async function deviceLanguage(): Promise<string | null> {
  try {
    const [preferred] = locale.languageTags();
    if (preferred) return preferred;
  } catch {}
  try {
    return formattingLocale() || null;
  } catch {
    return null;
  }
}
