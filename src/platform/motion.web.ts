import type { Motion } from "./motion";

/** The browser's preference. Without a page nothing is said, so things move. */
const less =
  typeof matchMedia === "undefined" ? null : matchMedia("(prefers-reduced-motion: reduce)");

export const motion: Motion = {
  isReduced: () => less?.matches ?? false,
  subscribe: (listener) => {
    less?.addEventListener("change", listener);
    return () => less?.removeEventListener("change", listener);
  },
};
