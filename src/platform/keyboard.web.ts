import type { Keyboard } from "./keyboard";

/** Pages don't see it; it is there while a text field has the focus on a device with touch. */
function focusedField(): HTMLElement | null {
  if (typeof document === "undefined") return null;
  const element = document.activeElement;
  return element instanceof HTMLElement && element.matches("input, textarea") ? element : null;
}

export const keyboard: Keyboard = {
  isVisible: () => focusedField() !== null && navigator.maxTouchPoints > 0,
  dismiss: async () => focusedField()?.blur(),
  onHidden: () => () => {},
  openFor: (field) => field?.focus(),
  openOnReturn: (field) => field?.focus(),
  keepPrivate: async () => {},
};
