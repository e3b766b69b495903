import type { ColorScheme } from "./colorScheme";

/** The browser's own preference, until it is overridden. Without a page there is none. */
const dark = typeof matchMedia === "undefined" ? null : matchMedia("(prefers-color-scheme: dark)");
const listeners = new Set<() => void>();
let overridden: "light" | "dark" | null = null;

function notify() {
  for (const listener of [...listeners]) listener();
}

dark?.addEventListener("change", notify);
showInPage();

/** Scroll bars, form controls and dialogs take their colours from the page's root. */
function showInPage() {
  if (dark) document.documentElement.style.colorScheme = overridden ?? "light dark";
}

export const colorScheme: ColorScheme = {
  current: () => overridden ?? (dark ? (dark.matches ? "dark" : "light") : null),
  override: (scheme) => {
    overridden = scheme === "system" ? null : scheme;
    showInPage();
    notify();
  },
  subscribe: (listener) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
};
