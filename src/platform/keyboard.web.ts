import type { Keyboard } from "./keyboard";

/** Pages don't see it; it is there while a text field has the focus on a device with touch. */
const focused = () => {
  const element = typeof document === "undefined" ? null : document.activeElement;
  return element instanceof HTMLElement && element.matches("input, textarea") ? element : null;
};

export const keyboard: Keyboard = {
  isVisible: () => focused() !== null && matchMedia("(pointer: coarse)").matches,
  dismiss: async () => focused()?.blur(),
};
