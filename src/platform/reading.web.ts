import type { Contrast } from "./reading";

/** Browsers read by the order of the page. */
export const readAsSeen = (_list: unknown) => {};

/** No page can know. */
export const isReadAloud = () => false;

const wish = typeof matchMedia === "undefined" ? undefined : matchMedia("(prefers-contrast: more)");

export const contrast: Contrast = {
  isRaised: () => wish?.matches === true,
  subscribe: (listener) => {
    wish?.addEventListener("change", listener);
    return () => wish?.removeEventListener("change", listener);
  },
};
