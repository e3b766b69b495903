import type { AppState } from "./appState";

/** A hidden tab is an app in the background. Without a page the app counts as active. */
const page = typeof document === "undefined" ? null : document;

const current = () => (page?.visibilityState === "hidden" ? "background" : "active");

export const appState: AppState = {
  current,
  subscribe: (listener) => {
    const changed = () => listener(current());
    page?.addEventListener("visibilitychange", changed);
    return () => page?.removeEventListener("visibilitychange", changed);
  },
};
