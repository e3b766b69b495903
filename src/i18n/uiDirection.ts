/** Brings the native layout in line with the direction in which the language is written. */
import { layoutDirection } from "@/platform/layoutDirection";
import { updates } from "@/platform/updates";
import { textDirectionForLocale } from "@/shared/locale/textDirection";

let reloadRequested = false;

/** The layout follows only after a reload, which is asked for once. */
export function applyMobileUiDirection(locale = "en"): boolean {
  const rightToLeft = textDirectionForLocale(locale) === "rtl";
  if (layoutDirection.isRightToLeft() === rightToLeft) return rightToLeft;
  layoutDirection.setRightToLeft(rightToLeft);
  if (!reloadRequested) {
    reloadRequested = true;
    queueMicrotask(() => {
      updates.reload("ui-direction").catch(() => {
        reloadRequested = false;
      });
    });
  }
  return rightToLeft;
}
