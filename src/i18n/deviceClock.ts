/** Times follow the clock that the phone was set to, of 12 or 24 hours, whatever the app speaks. */
import { appState } from "@/platform/appState";
import { locale } from "@/platform/locale";
import { setClockHours } from "@/shared/locale/dateText";
import { activateUiLocale, getActiveUiLocale } from "./activeLocale";

export function followDeviceClock() {
  setClockHours(locale.clockHours());
  appState.subscribe((activity) => {
    const hasChanged = activity === "active" && setClockHours(locale.clockHours());
    // Whoever shows a text draws it anew.
    if (hasChanged) activateUiLocale(getActiveUiLocale());
  });
}
